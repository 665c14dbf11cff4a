import type { ComponentType } from 'react';
import { openSheet, type SheetOptions } from './appSheet';
import { lazySheet } from './lazySheet';

interface Closable {
  onDone: () => void;
}

/** Opens a sheet whose code is loaded on demand. `onDone` closes it, even if other sheets were opened since. */
export const openLazySheet = <Props extends object>(
  load: () => Promise<{ default: ComponentType<Props & Closable> }>,
  props: Props,
  options?: SheetOptions,
) => {
  const close = openSheet(lazySheet(load, { ...props, onDone: () => close() }), options);
};
