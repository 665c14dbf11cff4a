import { openLazySheet } from '@/component/sheet/openLazySheet';

/** Opens the selection of figures on cards of futures grids. */
export const showCardFields = () => openLazySheet(() => import('./CardFieldsSheet'), {});
