require 'json'

package = JSON.parse(File.read(File.join(__dir__, 'package.json')))

Pod::Spec.new do |s|
  s.name = 'QuelmarPhone'
  s.version = package['version']
  s.summary = 'What no published plugin does for the app'
  s.license = 'private'
  s.homepage = 'https://localhost'
  s.author = 'Quelmar'
  s.source = { :git => '.', :tag => s.version.to_s }
  s.source_files = 'ios/*.{swift,h,m}'
  s.ios.deployment_target = '16.4'
  s.dependency 'Capacitor'
  s.dependency 'AlipaySDK-iOS', '15.8.30'
  s.swift_version = '5.1'
end
