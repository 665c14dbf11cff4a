const { getDefaultConfig } = require('expo/metro-config');

// Metro keeps what it built, with the settings of that time inside: other settings need another shelf.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));

module.exports = { ...getDefaultConfig(__dirname), cacheVersion: JSON.stringify(settings.toSorted()) };
