/** Coins that are worth one US dollar. */
export const StableCoin: readonly string[] = ['USDT', 'USDC', 'USDP', 'BUSD'];
