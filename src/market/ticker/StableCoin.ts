import { dollarCoinsFor } from '@/network/edition/dollarCoins';

/** Coins with a price of one US dollar. */
export const StableCoin = dollarCoinsFor('price');
