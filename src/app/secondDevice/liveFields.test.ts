/*
 * Moves the price and the clock of a simulated exchange for 60 hours in total, and checks that
 * nobody's settings change through that alone. Each entry of `kinds` requests the current records
 * of one kind and reduces them to an object of settings by id. The test reads this object before
 * and after each step, and collects the names of the fields that differ. A name in the final list
 * therefore belongs to a field that moves with the market or with time.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { withDefaults } from '@/card/money/autoTransfer';
import { payCardApi } from '@/card/requests';
import { toSpendingLimits } from '@/card/terms';
import { changedFields } from '@/change/changedFieldsForTests';
import { DCAutoApi } from '@/earn/dual/bot/autoRequests';
import { readBotFields } from '@/earn/dual/bot/autoTerms';
import { dualBots } from '@/earn/dual/dualForTests';
import { readLoan, StructuredLendApi } from '@/earn/lending/StructuredLendApi';
import { earnProducts } from '@/earn/products/productQueries';
import { StakingModuleTag, termsOf } from '@/earn/terms';
import { settingsOf } from '@/network/answer/fields';
import { hour } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { readCode, shareCodes } from '@/rewards/referrals/rebates';

const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

type Settings = Record<string, unknown>;
const byId = <Row>(
  rows: readonly Row[],
  idOf: (row: Row) => string,
  valueOf: (row: Row) => unknown,
): Settings => Object.fromEntries(rows.map((row) => [idOf(row), valueOf(row)]));

/** The settings of all records of a kind, by id. Changes of these records compare them. */
const kinds: Record<string, () => Promise<Settings>> = {
  'earn product': async () => {
    // One list per tag, requested together. `staleTime: 0` forces a new request: a cached answer
    // would equal the previous one and hide a change.
    const lists = await Promise.all(
      Object.values(StakingModuleTag).map((tag) => queries.fetch({ ...earnProducts(tag), staleTime: 0 })),
    );
    // Products inside a composite product are compared under their own ids, next to the product
    // that contains them.
    const products = lists.flat().flatMap((product) => [product, ...(product.composite_products ?? [])]);
    return byId(products, ({ product_id }) => product_id, termsOf);
  },
  'dual bot': async () => {
    // The list only supplies the ids. The compared settings come from the separate request for
    // each bot.
    const listed = await queries.fetch({ ...dualBots, staleTime: 0 });
    const bots = await Promise.all(listed.map((bot) => firstValueFrom(DCAutoApi.order(bot.hm_order_id))));
    return byId(
      bots,
      ({ hm_order_id }) => hm_order_id,
      (bot) => settingsOf(readBotFields, bot),
    );
  },
  loan: async () =>
    byId(
      (await firstValueFrom(StructuredLendApi.getRunningSLendOrders())).orders.filter(
        // Loans can end during the test.
        ({ settle_state }) => settle_state === 'UNSETTLED',
      ),
      ({ order_id }) => order_id,
      (loan) => settingsOf(readLoan, loan),
    ),
  'invitation link': async () =>
    byId(
      await queries.fetch({ ...shareCodes, staleTime: 0 }),
      ({ share_code }) => share_code,
      (code) => settingsOf(readCode, code),
    ),
  card: async () => {
    const cards = await firstValueFrom(payCardApi.getCards('VISA').queryFn());
    // The limits and transfers of a card take two further requests, so they're joined with the
    // card here and compared as one record.
    const settings = await Promise.all(
      cards.map(async (card) => ({
        card,
        limits: settingsOf(
          toSpendingLimits,
          await firstValueFrom(payCardApi.getSpendingLimits(card).queryFn()),
        ),
        transfers: withDefaults(await firstValueFrom(payCardApi.getAutoUpsert(card).queryFn())),
      })),
    );
    return byId(
      settings,
      ({ card }) => card.card_id,
      (setting) => setting,
    );
  },
};

// Fails for a new field that changes by itself: mark it as `live`. Otherwise, users could never change such a record.
test.each(Object.entries(kinds))(
  '%s: the settings stay the same for days if nobody changes them',
  async (_, read) => {
    let before = await read();
    // Without any record, the loops below would compare nothing and the test would pass.
    expect(Object.keys(before)).not.toEqual([]);
    const changed = new Set<string>();
    for (let step = 0; step < 10; step++) {
      // Even steps raise the price by 3% and odd ones undo it: 100 becomes 103, then 100 again. So
      // the price moves in each step without drifting away over the ten steps.
      await simulate('price', { coin: 'BTC', factor: step % 2 ? 1 / 1.03 : 1.03 });
      await simulate('clock', { shift: 6 * hour });
      const after = await read();
      // Records that ended during the step are skipped, as they have no counterpart in `after`.
      // The set names a field once, even if it changes in several records or steps.
      for (const [id, settings] of Object.entries(before))
        for (const name of id in after ? changedFields(settings, after[id]) : []) changed.add(name);
      // Each step is compared with the one before. Against the first reading, a field that follows
      // the price would look unchanged after every second step.
      before = after;
    }
    expect([...changed]).toEqual([]);
  },
);
