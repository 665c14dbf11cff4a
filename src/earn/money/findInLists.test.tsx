import { firstValueFrom, type Observable } from 'rxjs';
import { expect, test } from 'vitest';
import type { ChangeVariant } from '@/change/recovery/changeKinds';
import { createSentRequestNow } from '@/change/recovery/findCreatedRecord';
import { fingerprintOf, pendingRequestsKey, savePendingRequest } from '@/change/recovery/pendingRequests';
import { DCAutoApi } from '@/earn/dual/bot/autoRequests';
import { redeemDualBot } from '@/earn/dual/bot/changeDualBot';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { dualBots } from '@/earn/dual/dualForTests';
import { collectDual } from '@/earn/dual/orders/collectDual';
import { dualDedupeKeyOf, investDual, requestOf } from '@/earn/dual/orders/investDual';
import { redeemEarly } from '@/earn/dual/orders/redeemEarly';
import { strategyProducts } from '@/earn/dual/products/fixPrice';
import { createBuyAndSellBotOrder, createDualBot } from '@/earn/dual/strategies/createOrder';
import { dualBotDedupeKeyOf, dualBotLockKey, startDualBot } from '@/earn/dual/strategies/startDualBot';
import { earnHoldings, earnProduct } from '@/earn/products/productQueries';
import { doRedeem, doStake } from '@/earn/requests/changes';
import { noon, sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { StakingModuleTag } from '@/earn/terms';
import { syncServerTime } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { queries } from '@/network/query/queries';
import { earnLockKey } from './changeEarn';
import { invest } from './invest';

const sandbox = sandboxAtNoonForTests();
/** Advances the clocks of the sandbox and the app by some milliseconds. */
const pass = (time: number) => {
  sandbox.clock.shift(time);
  syncServerTime(sandbox.clock.now());
};

interface LostChange {
  lockKey: string;
  /** The `kind` of the change. */
  kind: ChangeVariant;
  /** What the change returns from `dedupeBy`. The app recognizes the repeated request by it. */
  dedupeKey: unknown;
  /** The `name` that the change passes to `send`, if any. */
  requestName?: string;
}

/** Sends a request as the app does, but without recording its response: the app then treats the response as lost. */
const loseResponse = async (change: LostChange, sendRequest: (id: string) => Observable<unknown>) => {
  const userId = await firstValueFrom(getTradeDependencyInstance().getUserId());
  const sentRequest = createSentRequestNow(`lost ${change.kind}`);
  const { kind, dedupeKey, requestName = '' } = change;
  // "0": the first request with this name.
  const plannedRequest = { kind, fingerprint: fingerprintOf(dedupeKey), step: `${requestName}0` };
  await savePendingRequest(pendingRequestsKey(change.lockKey, userId), sentRequest, plannedRequest);
  await firstValueFrom(sendRequest(sentRequest.id));
  pass(minute);
};
/** "USDXO" is the currency of the index price. */
const pair = { base: 'BTC', quote: 'USDXO', currency: 'USDT', dual_type: 'DUAL_CURRENCY' } as const;

/**
 * The response to a request is lost, and the user redeems what it has created. Then the user repeats the request, to invest once
 * more.
 */
const repeatedAfterRedemption = {
  investment: async () => {
    const products = await firstValueFrom(DCMV2.queryProductsV2(pair));
    // `is_risk` marks products whose strike price is within 1% of the market price.
    const product = products.findLast(({ is_risk }) => !is_risk);
    if (!product) throw new Error('There is no product');
    const choice = { product, investTag: 'dualCoin', amount: '100' } as const;
    const running = async () => (await firstValueFrom(DCMV2.queryInvestRecordsV2({ limit: 50 }))).records;
    await loseResponse(
      {
        lockKey: earnLockKey(product.product_id),
        kind: 'earn.investDual',
        dedupeKey: dualDedupeKeyOf(choice),
      },
      (id) => DCMV2.invest(requestOf(choice), id),
    );
    const [created] = await running();
    // "0" accepts any payout.
    if (created) await redeemEarly(created, '0');
    const ordersBefore = await running();
    const { status } = await investDual(choice, () => {});
    return { status, newInvestments: (await running()).length - ordersBefore.length };
  },
  bot: async () => {
    const inputs = { buyDistance: '1', highestPrice: '90000' };
    const [product] = await queries.fetch(strategyProducts('adv_cycle_buy', pair, inputs));
    if (!product) throw new Error('There is no product');
    const choice = { kind: 'adv_cycle_buy', product, inputs, amount: '200', reinvests: true } as const;
    const running = () => queries.fetch({ ...dualBots, staleTime: 0 });
    await loseResponse(
      {
        lockKey: dualBotLockKey,
        kind: 'earn.startDualBot',
        dedupeKey: dualBotDedupeKeyOf(choice),
      },
      (id) => createBuyAndSellBotOrder(choice, id),
    );
    const [created] = await running();
    if (created) await redeemDualBot(await firstValueFrom(DCAutoApi.order(created.hm_order_id)), '0');
    // The sandbox confirms the end of a bot after a few seconds.
    pass(minute);
    const ordersBefore = await running();
    const { status } = await startDualBot(choice, () => {});
    return { status, newInvestments: (await running()).length - ordersBefore.length };
  },
  savings: async () => {
    const module_tag = StakingModuleTag.fmFlexible;
    const product = { product_id: '201', coin: 'USDT' };
    const order = { ...product, amount: '41' };
    const invested = async () => {
      const holdings = await queries.fetch({ ...earnHoldings(module_tag), staleTime: 0 });
      return Number(holdings.get(product.product_id)?.amount ?? 0);
    };
    await loseResponse(
      {
        lockKey: earnLockKey(product.product_id),
        kind: 'earn.invest',
        // `invest` recognizes a repeated investment by its orders.
        dedupeKey: [order],
        requestName: 'stake',
      },
      (unique_id) => doStake({ ...order, unique_id, repeat: false, module_tag }),
    );
    const amount = String(await invested());
    await firstValueFrom(doRedeem({ ...product, amount, unique_id: 'redeemed', module_tag }));
    const seen = await queries.fetch({ ...earnProduct(module_tag, product.product_id), staleTime: 0 });
    const lines = [{ product, amount: order.amount }];
    const { status } = await invest({ tag: module_tag, displayedProduct: seen, lines, onOutcome: () => {} });
    // Everything was redeemed before, so the invested amount shows how often the order was sent.
    return { status, newInvestments: (await invested()) / Number(order.amount) };
  },
};

test.each(Object.entries(repeatedAfterRedemption))(
  'invests again if the user has redeemed the investment whose response was lost: %s',
  async (_, runScenario) => {
    expect(await runScenario()).toEqual({ status: 'accepted', newInvestments: 1 });
    // After ten minutes, the app would also send a new request if it hadn't found the redeemed investment.
    expect(sandbox.clock.now()).toBeLessThan(noon + 10 * minute);
  },
);

/**
 * The response to a request is lost, and the term of the investment ends. Repeating the request then only returns this investment,
 * as the user may not know yet that it has succeeded.
 */
const repeatedAfterTerm = {
  investment: async () => {
    const products = await firstValueFrom(DCMV2.queryProductsV2(pair));
    const [product] = products.toSorted((a, b) => a.expire_time - b.expire_time);
    if (!product) throw new Error('There is no product');
    const choice = { product, investTag: 'dualCoin', amount: '100' } as const;
    await loseResponse(
      {
        lockKey: earnLockKey(product.product_id),
        kind: 'earn.investDual',
        dedupeKey: dualDedupeKeyOf(choice),
      },
      (id) => DCMV2.invest(requestOf(choice), id),
    );
    pass(product.expire_time - sandbox.clock.now() + minute);
    const { records } = await firstValueFrom(DCMV2.queryInvestRecordsV2({ limit: 50 }));
    expect(await collectDual(records.slice(0, 1), () => {})).toMatchObject({ status: 'accepted' });
    return investDual(choice, () => {});
  },
  bot: async () => {
    const [offer] = await firstValueFrom(DCMV2.queryProductsV2(pair));
    const inputs = { price: offer?.strike ?? '', lowestRate: '0', longestPeriod: '3' };
    const [product] = await queries.fetch(strategyProducts('price_limit', pair, inputs));
    if (!product) throw new Error('There is no product');
    // Without reinvestments, the bot ends after its first one.
    const choice = { kind: 'price_limit', product, inputs, amount: '200', reinvests: false } as const;
    await loseResponse(
      {
        lockKey: dualBotLockKey,
        kind: 'earn.startDualBot',
        dedupeKey: dualBotDedupeKeyOf(choice),
      },
      (id) => createDualBot(choice, id),
    );
    pass(product.expire_time - sandbox.clock.now() + minute);
    return startDualBot(choice, () => {});
  },
};

test.each(Object.entries(repeatedAfterTerm))(
  'doesn’t invest again if the term of the investment whose response was lost is over: %s',
  async (_, runScenario) => {
    expect(await runScenario()).toMatchObject({ status: 'accepted', isEarlier: true });
  },
);
