// What bots let other areas draw.

export { useGridLeverageSheetRef } from './useGridLeverageSheetRef';
export { MGTOpenOrdersLine } from './MGTOpenOrdersLine';
