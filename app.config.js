// What a phone's system knows of the build is what the app itself says: EXPO_PUBLIC_VERSION and EXPO_PUBLIC_BUILD.
const { EXPO_PUBLIC_VERSION: version, EXPO_PUBLIC_BUILD: build = '1' } = process.env;
module.exports = ({ config }) => ({
  ...config,
  version: version || config.version,
  android: { ...config.android, versionCode: Number(build) },
  ios: { ...config.ios, buildNumber: build },
});
