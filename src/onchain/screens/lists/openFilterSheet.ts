import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { FilterChoice, FilterSection } from './FilterSheet';

/** Height of the sheet. Sections with up to four options fit on one line. */
const heightFor = (sections: readonly FilterSection[]) =>
  sections.reduce(
    (height, { choices }) => height + 60 + (choices.length > 4 ? Math.ceil(choices.length / 3) : 1) * 48,
    200,
  );

/** Opens the filters of a list. Changes apply only after the user has confirmed them. */
export const openFilterSheet = (choice: FilterChoice) =>
  openLazySheet(() => import('./FilterSheet'), choice, heightFor(choice.sections));
