import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import sharp from 'sharp'
import release from '../package.json' with { type: 'json' }
import { phoneSettings, plainHosts } from './phoneSettings.ts'

/** Writes what the projects in `android/` and `ios/` take from the settings and from the logo. Git ignores all of it. */

const settings = phoneSettings()
const forHosts = (line: (host: string) => string) => [...new Set(plainHosts())].map(line).join('\n')

writeFileSync('android/app/settings.json', JSON.stringify({ appId: settings.APP_ID, appScheme: settings.APP_SCHEME }))
writeFileSync('android/app/src/main/res/xml/network_security_config.xml', `<?xml version="1.0" encoding="utf-8"?>
<network-security-config>
    <domain-config cleartextTrafficPermitted="true">
${forHosts(host => `        <domain includeSubdomains="false">${host}</domain>`)}
    </domain-config>
</network-security-config>
`)

writeFileSync('ios/App/Settings.xcconfig', `PRODUCT_BUNDLE_IDENTIFIER = ${settings.APP_ID}
MARKETING_VERSION = ${release.version}
CURRENT_PROJECT_VERSION = ${release.versionCode}
APP_SCHEME = ${settings.APP_SCHEME}
WECHAT_APP_ID = ${settings.VITE_WECHAT_APP_ID}
LINK_HOST = ${new URL(settings.VITE_WECHAT_UNIVERSAL_LINK).hostname}
`)
// Xcode fills in the values of this file, not its keys.
writeFileSync('ios/App/App/Settings-Info.plist', readFileSync('ios/App/App/Info.plist', 'utf8').replace('\n</dict>\n</plist>', `
	<key>NSAppTransportSecurity</key>
	<dict>
		<key>NSExceptionDomains</key>
		<dict>
${forHosts(host => `			<key>${host}</key>
			<dict>
				<key>NSExceptionAllowsInsecureHTTPLoads</key>
				<true/>
			</dict>`)}
		</dict>
	</dict>
</dict>
</plist>`))

/** The logo on white; phones cut a circle or a rounded square out of icons. */
async function draw(file: string, size: number, share: number) {
  const edge = Math.round(size * (1 - share) / 2)
  mkdirSync(dirname(file), { recursive: true })
  await sharp('src/assets/logo.svg', { density: 72 * size * share / 48 })
    .resize(size - 2 * edge)
    .extend({ top: edge, right: edge, bottom: edge, left: edge, background: 'white' })
    .flatten({ background: 'white' })
    .toFile(file)
}
await draw('android/app/src/main/res/drawable-xxxhdpi/logo.png', 1152, 0.6)
await draw('android/app/src/main/res/mipmap-xxxhdpi/ic_launcher.png', 192, 0.9)
await draw('ios/App/App/Assets.xcassets/AppIcon.appiconset/icon.png', 1024, 0.8)
await draw('ios/App/App/Assets.xcassets/Splash.imageset/splash.png', 2732, 0.11)
