import { openLazySheet } from '@/component/sheet/openLazySheet';

export interface FilterSection {
  key: string;
  title: string;
  choices: readonly { key: string; title: string }[];
  chosen: string;
}

export interface FilterChoice {
  sections: readonly FilterSection[];
  /** Given what is chosen in each section, by their keys. */
  onConfirm: (chosen: Record<string, string>) => void;
}

/** Lets the user choose by what a list is narrowed and ordered; nothing changes before they say so. */
export const openFilterSheet = (choice: FilterChoice) =>
  openLazySheet(() => import('./FilterSheet'), choice, '65%');
