import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { FilterChoice } from './FilterSheet';

/** Opens the filters of a list. Changes apply only after the user has confirmed them. */
export const openFilterSheet = (choice: FilterChoice) => openLazySheet(() => import('./FilterSheet'), choice);
