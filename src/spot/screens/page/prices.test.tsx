import { defer, firstValueFrom, of } from 'rxjs';
import { vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { verifyOrder } from '@/account/verification/order/verifyOrder';
import { type PriceTrial, testNothingSentAtWorsePrice } from '@/change/pricesForTests';
import { spotPairForTests as symbol } from '@/market/catalogue/pairForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { submitQuickTrade } from '@/spot/screens/quickTrade/submitQuickTrade';
import { submitOneClickOrder } from './submitOneClickOrder';
import { submitSpotOrder } from './submitSpotOrder';
import { submitStopLimit } from './submitStopLimit';

/** Changes the price while the user reads the confirmation. `testNothingSentAtWorsePrice` passes a new function for each attempt. */
let whileReading = async (): Promise<unknown> => undefined;
/** Replaces the confirmation sheet: runs `whileReading`, and then confirms the order. */
const readAndConfirm = () => defer(() => whileReading().then(() => true));
vi.mock('@/order/views/confirmOrder', () => ({ confirmOrder: () => readAndConfirm() }));

const { movePrice } = shareExchangeForTests();
// There is no form, so `clearForm` has nothing to clear.
const options = { askUserToVerify: verifyOrder, mayTrade: () => of(true), clearForm: () => {} };
const buy = { symbol, side: 'BUY', amount: '100' } as const;

/** A purchase, for which a price 5% higher is worse. `submit` gets the displayed price. */
const buying = (submit: (price: number) => Promise<unknown>): PriceTrial => ({
  worse: 1.05,
  act: async (changePrice) => {
    whileReading = changePrice;
    return submit(await firstValueFrom(querySymbolTicker('BTC', 'USDT')));
  },
});

// Nothing may be sent if the price fails to load, or gets worse, while the confirmation is open.
testNothingSentAtWorsePrice(
  {
    'market purchase': buying(() => submitSpotOrder({ ...buy, orderType: 'MARKET' }, options)),
    'one-click purchase': buying(() =>
      submitOneClickOrder({ ...buy, slippage: '0.005', isAiSlippage: false }, options),
    ),
    'meme coin purchase': buying((price) =>
      submitQuickTrade(
        // `isDoubleSell` would add a sale after the purchase.
        { ...buy, isDoubleSell: false },
        {
          ...options,
          confirm: readAndConfirm,
          displayedPrice: () => price,
          // Called if the user prefers a limit order, which never happens here.
          onLimit: () => {},
        },
      ),
    ),
    'stop-loss order': {
      ...buying((price) =>
        submitStopLimit(
          {
            symbol,
            side: 'SELL',
            amount: '0.01',
            trigger: (price * 0.97).toFixed(2),
            price: (price * 0.96).toFixed(2),
          },
          options,
        ),
      ),
      // For a sale, a lower price is worse.
      worse: 0.95,
    },
  },
  async (factor) => {
    await movePrice('BTC', factor);
  },
);
