import { openLazySheet } from '@/component/sheet/openLazySheet';

/** Opens the choice of figures that the cards of futures grids show. */
export const showCardFields = () => openLazySheet(() => import('./CardFieldsSheet'), {}, 620);
