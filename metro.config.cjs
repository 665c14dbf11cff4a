const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// Metro keeps what it built, with the settings of that time inside: other settings need another shelf.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = JSON.stringify(settings.toSorted());

// A browser draws the icons itself, without the library that draws them on phones.
config.resolver.resolveRequest = (context, name, platform) => {
  const icon = platform === 'web' && name.match(/^lucide-react-native\/icons\/(.+)$/)?.[1];
  return context.resolveRequest(context, icon ? `lucide-react/dist/esm/icons/${icon}.mjs` : name, platform);
};

module.exports = config;
