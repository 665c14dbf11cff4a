import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { FilterSheetProps } from './recordFilter';

/** Lets the user say which records to show. Nothing changes before they do. */
export const openFilterSheet = (props: FilterSheetProps) =>
  openLazySheet(() => import('./FilterSheet'), props, 540);
