import type { Plugin } from 'vite';

const libraries = /node_modules\/(react-native-(gesture-handler|svg)|@gorhom\/(bottom-sheet|portal))\//;

/** Their files that do something as soon as they are loaded. */
const doers = /gesture-handler\/lib\/module\/index\.js|bottomSheet\/BottomSheet\.js/;

/** Gestures ask for everything that moves views, in case they need some of it. This is what they take. */
const neededForMotion = `
  import { createAnimatedComponent, setGestureState, useEvent, useSharedValue } from 'react-native-reanimated';
  export const Reanimated = { default: { createAnimatedComponent }, setGestureState, useEvent, useSharedValue };
`;

/** The gestures' former way in browsers, which nothing here turns on, and which brings a library of its own. */
const asksForWay = /(?<!function )isNewWebImplementationEnabled\(\)/g;

/**
 * These libraries don't say that their files do nothing by themselves: whoever needs one of them would bring them all, with
 * parsers for drawings that only phones read, and lists and drawers that no page has.
 */
export const pureLibraries: Plugin = {
  name: 'pure libraries',
  apply: 'build',
  load: {
    filter: { id: /gestures\/reanimatedWrapper\.js$/ },
    handler: () => neededForMotion,
  },
  transform: {
    filter: { id: libraries },
    handler: (code, id) => ({
      code: code.replaceAll(asksForWay, 'true'),
      moduleSideEffects: doers.test(id),
    }),
  },
};
