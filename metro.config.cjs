const { getDefaultConfig } = require('expo/metro-config');
const { splitShared } = require('./scripts/metro/splitShared.cjs');

const config = getDefaultConfig(__dirname);

// Metro keeps what it built, with the settings and the folder of that time inside: others need another shelf.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = JSON.stringify([__dirname, ...settings.toSorted()]);

// A browser draws the icons itself, without the library that draws them on phones.
config.resolver.resolveRequest = (context, name, platform) => {
  const icon = platform === 'web' && name.match(/^lucide-react-native\/icons\/(.+)$/)?.[1];
  return context.resolveRequest(context, icon ? `lucide-react/dist/esm/icons/${icon}.mjs` : name, platform);
};

const serialize = config.serializer.customSerializer;
config.serializer.customSerializer = async (entry, preModules, graph, options) => {
  const built = await serialize(entry, preModules, graph, options);
  const isWebBuild = graph.transformOptions.platform === 'web' && !graph.transformOptions.dev;
  return isWebBuild && built.artifacts ? { ...built, artifacts: splitShared(built.artifacts) } : built;
};

module.exports = config;
