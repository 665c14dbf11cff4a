// What spot trading lets other areas draw.

export { useSpotTradeConfirmSheet } from './useSpotTradeConfirmSheet';
