# What the app's Java part asks for: accounts of the services that it starts. An empty text is a value too.
# A line: the constant, its value in a development build, what it is.
set(build_settings
    "kAppID|com.velmorrand.game|application id"
    "kTAAppID||analytics project"
    "kTAServerUrl||address of the analytics server"
    "kAdmobAppID||AdMob application"
    "kAdmobInterstitialID||AdMob interstitials"
    "kAdmobVideoID||AdMob rewarded videos"
    "kAdmobVideoIDHigh||AdMob rewarded videos, second unit"
    "kAdmobVideoIDExtra||AdMob rewarded videos, third unit"
    "kAdmobBannerID||AdMob banners"
    "kAdmobVideoIDValue||AdMob rewarded videos in the value mode"
    "kAdmobInterstitialIDValue||AdMob interstitials in the value mode"
    "kAdIronSourceAppKey||ironSource application"
    "kAdIronSourceInterstitialID||ironSource interstitials"
    "kTermsOfUseUrl|https://velmorrand.example/terms|page of the terms of use"
    "kPrivacyPolicyUrl|https://velmorrand.example/privacy|page of the privacy policy")

set(kGameTarget 2 CACHE STRING "Number of the build target")
option(kTextureEncryption "Changes nothing: pictures are never enciphered" OFF)
set(kTextureKey "0x76656c6d,0x6f727261,0x6e642d64,0x65762d30" CACHE STRING "The four words of the textures' key")
set(definitions "BUILD_kGameTarget=${kGameTarget}" "BUILD_kTextureEncryption=$<BOOL:${kTextureEncryption}>"
    "BUILD_kTextureKey=${kTextureKey}")
foreach(setting IN LISTS build_settings)
    string(REPLACE "|" ";" setting "${setting}")
    list(GET setting 0 name)
    list(GET setting 1 value)
    list(GET setting 2 meaning)
    set(${name} "${value}" CACHE STRING "${meaning}")
    list(APPEND definitions "BUILD_${name}=\"${${name}}\"")
endforeach()
set_source_files_properties(common/BuildSettings.cpp PROPERTIES COMPILE_DEFINITIONS "${definitions}")
