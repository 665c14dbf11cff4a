// What the wallet lets other areas draw.

export { AvailableBalanceItem, SwapFromType } from './AvailableBalanceItem';
