import { defer, firstValueFrom, type Observable } from 'rxjs';
import { beforeEach } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { type PriceTrial, testNothingSentAtWorsePrice } from '@/change/pricesForTests';
import { reportOutcome } from '@/change/reportOutcome';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { queries } from '@/network/query/queries';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { cardBind, cards, getCardOrderFee, getCardPrice } from '@/wallet/cardPurchase/cardService';
import { convertCoin } from '@/wallet/conversion/conversion';
import { convertSmallBalances, smallBalances } from '@/wallet/conversion/smallBalances';
import { coinsOf } from '@/wallet/moveToUS/coinsToSell';
import { sellCoins } from '@/wallet/moveToUS/sellCoins';
import { payForCoins } from './cardPurchase/payForCoins';

const { simulate } = shareExchangeForTests();
// The slippage warnings would ask for another confirmation.
beforeEach(() => {
  SetAppPreferences('enableSwapSlippageConfirm', false);
  SetAppPreferences('enableSpotLargeOrderSlippageConfirm', false);
});

/**
 * Tests a change that sells coins. `sell` starts the change with `confirmation`, which emits when the user confirms. The price
 * changes or fails before that, while the user reads the confirmation.
 */
const saleTrial = (sell: (confirmation: Observable<boolean>) => Promise<unknown>): PriceTrial => ({
  // The user sells, so a lower price is worse.
  worse: 0.95,
  act: (whileReading) => {
    const confirmation = defer(async () => {
      await whileReading();
      // Data from before the confirmation has expired by then.
      await queries.drop(smallBalances('USDT').key);
      return true;
    });
    return sell(confirmation);
  },
});

// Expects that each change sends nothing if its price fails to load, never arrives, or gets worse before the confirmation.
testNothingSentAtWorsePrice(
  {
    'conversion of a coin': saleTrial(async (confirmation) => {
      const price = String(await firstValueFrom(querySymbolTicker('XRP', 'USDT')));
      await firstValueFrom(confirmation);
      return convertCoin({ base: 'XRP', quote: 'USDT', side: 'sell', amount: '100', price }, reportOutcome());
    }),
    'small balances': saleTrial(async (confirmation) => {
      const rows = await queries.fetch(smallBalances('USDT'));
      const { amount = '', received = '' } = rows.find(({ coin }) => coin === 'LINK') ?? {};
      return convertSmallBalances(
        { coins: ['LINK'], target: 'USDT', amounts: { LINK: amount }, received },
        confirmation,
        reportOutcome(),
      );
    }),
    'sale of unsupported coins': saleTrial(async (confirmation) => {
      const balances = coinsOf(await firstValueFrom(AssetAPILib.getBalancesFull('en')));
      const { available: amount = '', worth = '' } = balances.find(({ coin }) => coin === 'XRP') ?? {};
      // 4: decimals of the pair's amounts.
      const pairs = new Map([['XRP/USDT', pairForTests('XRP/USDT', { amount: 4 })]]);
      return sellCoins([{ coin: 'XRP', amount, worth }], pairs, confirmation, reportOutcome());
    }),
    'card payment': {
      // The user buys, so a higher price is worse.
      worse: 1.05,
      act: async (whileReading) => {
        // Confirms the user's identity.
        await simulate('wallet/state', { kyc_level: 2 });
        // Saves a card on the web page of the card service.
        const url = (await firstValueFrom(cardBind('web', 'Anna Smith'))) ?? '';
        const pass = new URL(url).searchParams.get('pass') ?? '';
        const card = new URLSearchParams({ pass, number: '4242 4242 4242 4242', expiry: '12/30' });
        await fetch(url, { method: 'POST', body: card });
        const cardId = (await queries.fetch(cards)).at(-1)?.id ?? '';
        const price = await firstValueFrom(getCardPrice('BTC', 'USD'));
        const fee = await firstValueFrom(getCardOrderFee('100', 'USD', 'web', cardId));
        await whileReading();
        const purchase = { cardId, amount: '100', fiat: 'USD', coin: 'BTC' };
        return payForCoins(purchase, { price: price ?? '', fee: fee ?? '' });
      },
    },
  },
  // Multiplies the prices of all coins that the changes above use.
  async (factor) => {
    for (const coin of ['BTC', 'XRP', 'LINK']) await simulate('price', { coin, factor });
    // The new price applies from the next second on.
    await simulate('clock', { shift: 5000 });
  },
);
