import { firstValueFrom } from 'rxjs';
import { expect } from 'vitest';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { DCAutoApi } from '@/earn/dual/bot/autoRequests';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { adjustDualBot } from '@/earn/dual/bot/changeDualBot';
import { cancelDualTransfer, transferDualBot } from '@/earn/dual/bot/transferDualBot';
import { dualBots } from '@/earn/dual/dualForTests';
import { strategyProducts } from '@/earn/dual/products/fixPrice';
import { startDualBot } from '@/earn/dual/strategies/startDualBot';
import { strategies } from '@/earn/dual/strategies/strategies';
import { redeem } from '@/earn/money/redeem';
import { updateStake } from '@/earn/money/updateStake';
import { earnProduct } from '@/earn/products/productQueries';
import { runningStakes } from '@/earn/staking/stakes';
import { minute } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { type AreaTrials, type StartTrial, submit } from './trialsForTests';

// In each trial, a user opens a form on one device, and another device changes a value that the form displays. If the user then
// confirms the outdated form, it must send nothing. So the user opens it again, and confirms the same choice, which is sent.
//
// - `open` opens the form. It returns the function that confirms it.
// - `outdatedBy` contains the changes by the other device.
// - `read` returns the stored values. In the end, they must be as `expected`: those from right `before` the user's confirmation,
//   with the user's choice.

/** Replaces the notice about the outcome. */
const silently = () => {};
/** A strategy with a target for the distance between buying price and market price, and limits for it. */
const kind = 'price_limit_bound';

interface BotTrial<Values extends object> {
  /** Changes the new bot before the form opens. */
  prepare?: (bot: DualAutoBotOrder) => Promise<unknown>;
  /** The stored values that the trial compares. */
  values: (bot: DualAutoBotOrder) => Values;
  /** Submits the form, which displayed this record. */
  confirm: (bot: DualAutoBotOrder) => Promise<ChangeOutcome>;
  /** The user's choice: the values that `confirm` changes, as stored in the end. */
  chosen: Partial<Values>;
  /** Changes by the other device. */
  outdatedBy: Record<string, (bot: DualAutoBotOrder) => Promise<unknown>>;
}

const dualBot =
  <Values extends object>({ prepare, values, confirm, chosen, outdatedBy }: BotTrial<Values>): StartTrial =>
  async ({ simulate }) => {
    // Percent by which the buying price is below the market price: target and minimum.
    const inputs = { distance: '10', floor: '5' };
    // "USDXO" is the index price in dollars.
    const pair = { base: 'BTC', quote: 'USDXO', currency: 'USDT', dual_type: 'DUAL_CURRENCY' } as const;
    const [product] = await queries.fetch(strategyProducts(kind, pair, {}));
    if (!product) throw new Error('There is no product');
    await startDualBot({ kind, product, inputs, amount: '200', reinvests: true }, silently);
    // The first investment takes a moment.
    await simulate('clock', { shift: minute });
    const [started] = await queries.fetch({ ...dualBots, staleTime: 0 });
    if (!started) throw new Error('There is no bot');
    const latest = () => firstValueFrom(DCAutoApi.order(started.hm_order_id));
    await prepare?.(await latest());
    return {
      open: async () => {
        const shown = await latest();
        return () => confirm(shown);
      },
      read: async () => values(await latest()),
      expected: (before) => ({ ...before, ...chosen }),
      outdatedBy: Object.fromEntries(
        Object.entries(outdatedBy).map(([name, change]) => [name, async () => change(await latest())]),
      ),
    };
  };

/** The demo user's stake in this product is renewed at the end of each term. */
const productId = '102';

const stake: StartTrial = async () => {
  const tag = 'staking';
  const product = await queries.fetch(earnProduct(tag, productId));
  const read = async () => {
    const [first] = await queries.fetch({ ...runningStakes(tag, product), staleTime: 0 });
    if (!first?.txid) throw new Error('There is no stake');
    return { ...first, txid: first.txid };
  };
  const take = async (amount: string) => {
    const displayed = await read();
    const lines = [{ product, amount }];
    return () => redeem({ tag, displayedProduct: product, lines, stake: displayed, onOutcome: silently });
  };
  return {
    open: () => take('0.02'),
    read: async () => {
      const { amount, repeat } = await read();
      return { amount: Number(amount), repeat };
    },
    expected: (before) => ({
      ...before,
      amount: expect.closeTo(Number('amount' in before && before.amount) - 0.02),
    }),
    outdatedBy: {
      'the amount': () => submit(take('0.01')),
      'the renewal': async () => {
        const displayed = await read();
        return updateStake({ tag, product, stake: displayed, repeat: !displayed.repeat });
      },
    },
  };
};

const inputsOf = ({ hm_order_conf, prepare_conf }: DualAutoBotOrder) => {
  const { distance, floor } = strategies[kind].inputsOf({ ...hm_order_conf, ...prepare_conf });
  return { distance, floor };
};
const adjust = (bot: DualAutoBotOrder, part: Partial<ReturnType<typeof inputsOf>>) =>
  adjustDualBot(bot, { ...inputsOf(bot), ...part });

/**
 * `undefined`: the change relies on no displayed values, or only on rates and fees. The exchange changes these, and
 * `shownTerms.test` in the folders of `earn` tries that.
 */
export const earnTrials: AreaTrials<'earn'> = {
  'earn.adjustDualBot': dualBot({
    values: inputsOf,
    confirm: (bot) => adjust(bot, { distance: '12' }),
    chosen: { distance: '12' },
    outdatedBy: {
      'the distance': (bot) => adjust(bot, { distance: '11' }),
      'the lower limit': (bot) => adjust(bot, { floor: '6' }),
    },
  }),
  'earn.borrow': undefined,
  'earn.cancelDual': undefined,
  'earn.claim': undefined,
  'earn.collectDual': undefined,
  'earn.coupon': undefined,
  'earn.endDualBot': undefined,
  'earn.endLoan': undefined,
  'earn.invest': undefined,
  'earn.investDual': undefined,
  'earn.manage': undefined,
  'earn.redeem': stake,
  'earn.redeemDual': undefined,
  'earn.redeemDualBot': undefined,
  'earn.repeat': undefined,
  'earn.startDualBot': undefined,
  // Cancelling a waiting transfer is a change of this kind, too, and the only one that relies on a displayed value.
  'earn.transferDualBot': dualBot({
    prepare: (bot) => transferDualBot('in', bot, '50'),
    values: ({ transfer_bill: bill }) => ({ waiting: bill?.type && bill.amount }),
    confirm: cancelDualTransfer,
    chosen: { waiting: undefined },
    outdatedBy: {
      'the amount': async (bot) => {
        await cancelDualTransfer(bot);
        return transferDualBot('in', await firstValueFrom(DCAutoApi.order(bot.hm_order_id)), '70');
      },
    },
  }),
};
