import type { Plugin } from 'vite';

const libraries = /node_modules\/(react-native-(gesture-handler|svg)|@gorhom\/(bottom-sheet|portal))\//;

/** The only files of these libraries that have side effects when they are loaded. */
const withSideEffects = /gesture-handler\/lib\/module\/index\.js|bottomSheet\/BottomSheet\.js/;

/** The gesture library imports all of the animation library, but uses only these functions. */
const neededForMotion = `
  import {
    createAnimatedComponent, isSharedValue, setGestureState, useComposedEventHandler, useEvent, useHandler, useSharedValue,
  } from 'react-native-reanimated';
  import { isWorkletFunction, scheduleOnUI } from 'react-native-worklets';
  export const Reanimated = {
    default: { createAnimatedComponent },
    isSharedValue, setGestureState, useComposedEventHandler, useEvent, useHandler, useSharedValue,
  };
  export const Worklets = { isWorkletFunction, scheduleOnUI };
`;

/**
 * Marks files of these libraries as free of side effects, which their packages fail to do. Otherwise one import would load the
 * whole library, including SVG parsers for phones, lists and drawers that the app doesn't use.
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
    handler: (code, id) => ({ code, moduleSideEffects: withSideEffects.test(id) }),
  },
};
