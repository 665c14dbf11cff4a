/** Decimals of sums in a coin: dollars have two wherever they are paid. */
const COIN_PRECISION_MAP: Partial<Record<string, number>> = { USDT: 2 };

export const getPrecisionCost = (coin: string, fallback = 0): number => COIN_PRECISION_MAP[coin] ?? fallback;
