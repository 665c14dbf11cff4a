// First, as it limits the window's width that all later modules read.
import '@/platform/page/appWidth';
import './groupBy';
import { NumberFormat } from './compactNumbers';
import { PluralRules } from './pluralRules';

// Polyfills for the phones' engines: those listed as `filledGaps` in phone/gaps.js, and compact numbers.

const add = (owner: object, name: string, value: unknown) =>
  Object.defineProperty(owner, name, { value, configurable: true, writable: true });

type Compare = (a: unknown, b: unknown) => number;
if (!('toSorted' in Array.prototype))
  add(Array.prototype, 'toSorted', function toSorted(this: unknown[], compare?: Compare) {
    const sorted = Array.from(this);
    sorted.sort(compare);
    return sorted;
  });

// A getter, as phones load a module when its import is first used: creating the rules for all languages delays the first page.
if (!('PluralRules' in Intl))
  Object.defineProperty(Intl, 'PluralRules', { get: () => PluralRules, configurable: true });

// iPhones ignore the notation "compact".
if (new Intl.NumberFormat('en', { notation: 'compact' }).format(2_000_000) !== '2M')
  add(Intl, 'NumberFormat', NumberFormat);
