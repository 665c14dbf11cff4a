import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { FilterChoice, FilterSection } from './FilterSheet';

/** As much as its choices take: up to four of them share a line. */
const heightFor = (sections: readonly FilterSection[]) =>
  sections.reduce(
    (height, { choices }) => height + 60 + (choices.length > 4 ? Math.ceil(choices.length / 3) : 1) * 48,
    200,
  );

/** Lets the user choose by what a list is narrowed and ordered; nothing changes before they say so. */
export const openFilterSheet = (choice: FilterChoice) =>
  openLazySheet(() => import('./FilterSheet'), choice, heightFor(choice.sections));
