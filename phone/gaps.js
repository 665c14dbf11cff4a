// Built-in functions that phones lack. The linter forbids them in the app (lint/phones.js), and `phone/native/language.ts` removes
// them from Node.

/** Missing in the engine. `src/app/start/engineGaps.ts` adds them to the app. */
export const filledGaps = ['Array.prototype.toSorted', 'Intl.PluralRules', 'Map.groupBy'];

/** Missing in the engine, and not used by the app. */
export const openGaps = [
  'Array.fromAsync',
  'Atomics',
  'FinalizationRegistry',
  'Intl.DisplayNames',
  'Intl.ListFormat',
  'Intl.Locale',
  'Intl.RelativeTimeFormat',
  'Intl.Segmenter',
  'Intl.supportedValuesOf',
  'Iterator',
  'Object.groupBy',
  'SharedArrayBuffer',
  'WebAssembly',
];

/** Also missing on iPhones, which don't shorten compact numbers either: see `src/app/start/compactNumbers.ts`. */
export const iPhoneGaps = ['Intl.NumberFormat.prototype.formatToParts'];

/** Only available in browsers. React Native defines some of the names, but with few functions. */
export const browserGaps = (
  'BroadcastChannel CSS CustomEvent DOMParser Element Event EventTarget HTMLElement Image IntersectionObserver ' +
  'MessageChannel MutationObserver Node Notification ResizeObserver Worker addEventListener caches crypto.subtle ' +
  'document getComputedStyle history indexedDB innerHeight innerWidth localStorage location matchMedia navigator ' +
  'open postMessage screen scrollTo sessionStorage window'
).split(' ');
