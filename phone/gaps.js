// What phones lack beside browsers and Node, by its names. The linter refuses it in the app (lint/phones.js), and the
// stand-in for a phone takes it away from Node.

/** The engine has none of these; `src/app/start/engineGaps.ts` fills them for the app. */
export const filledGaps = ['Array.prototype.toSorted', 'Intl.PluralRules', 'Map.groupBy'];

/** The engine has none of these, and the app does without. */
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

/** iPhones lack these, too. They also write compact numbers in full: `src/app/start/compactNumbers.ts` shortens them. */
export const iPhoneGaps = ['Intl.NumberFormat.prototype.formatToParts'];

/** Only browsers have these. React Native has some by name, but hardly anything in them. */
export const browserGaps = (
  'BroadcastChannel CSS CustomEvent DOMParser Element Event EventTarget HTMLElement Image IntersectionObserver ' +
  'MessageChannel MutationObserver Node Notification ResizeObserver Worker addEventListener caches crypto.subtle ' +
  'document getComputedStyle history indexedDB innerHeight innerWidth localStorage location matchMedia navigator ' +
  'open postMessage screen scrollTo sessionStorage window'
).split(' ');
