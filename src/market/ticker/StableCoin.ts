import { dollarCoinsFor } from '@/network/edition/dollarCoins';

/** Coins that are worth one US dollar. */
export const StableCoin = dollarCoinsFor('price');
