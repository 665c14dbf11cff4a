import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { FilterSheetProps } from './recordFilter';

/** Opens the filters of a list. They are applied only when the user confirms. */
export const openFilterSheet = (props: FilterSheetProps) =>
  openLazySheet(() => import('./FilterSheet'), props);
