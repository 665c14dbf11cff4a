import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/life';
import { adjustEnhancedAipParams } from '@/bot/change/botActions';
import { changeSetting } from '@/bot/change/changeSetting';
import { displayedBotValues } from '@/bot/change/readBot';
import { numberFieldValue } from '@/bot/create/typed';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { mergeConcurrentEdits } from '@/change/precondition';
import { toOptionalText, toRecordList } from '@/network/answer/fields';
import { omitEmptyFields } from '@/network/request/requests';

/** Recurring purchase of one coin. */
export interface Purchase {
  /** Seconds. */
  interval: string;
  /** Amount per purchase in the quote coin. */
  amount: string;
  /** Skips purchases above this price. Empty for no limit. */
  priceLimit: string;
}

/** Purchases of a plan by coin. */
export const purchasesByCoin = (bot: ExchangeOrder): ReadonlyMap<string, Purchase> =>
  new Map(
    toRecordList(botData(bot).coins).map(({ base, interval, per_volume, price_limit }) => [
      String(base),
      {
        interval: toOptionalText(interval) ?? '',
        amount: numberFieldValue(per_volume),
        priceLimit: numberFieldValue(price_limit),
      },
    ]),
  );

/** Purchases that can be changed while the plan runs. Empty for the older bot type. */
export const changeablePurchasesOf = (bot: ExchangeOrder): ReadonlyMap<string, Purchase> =>
  kindOf(bot.orderType)?.service.takesPlans ? purchasesByCoin(bot) : new Map();

const isSame = (one: string, other: string) => Number(one) === Number(other);

/** Changed fields for the request. A price limit of 0 removes it. */
export const purchaseChanges = (before: Purchase, wanted: Purchase) =>
  omitEmptyFields({
    interval: isSame(before.interval, wanted.interval) ? undefined : Number(wanted.interval),
    per_volume: isSame(before.amount, wanted.amount) ? undefined : wanted.amount,
    price_limit: isSame(before.priceLimit, wanted.priceLimit) ? undefined : wanted.priceLimit || '0',
  });

/** Changes the recurring purchase of one coin. `before` is what the form displayed. */
export const changePurchase = (bot: ExchangeOrder, base: string, before: Purchase, wanted: Purchase) =>
  changeSetting(bot, {
    kind: `purchase/${base}`,
    choice: wanted,
    precondition: mergeConcurrentEdits({
      ...displayedBotValues(bot, (latest) => changeablePurchasesOf(latest).get(base)),
      displayed: before,
    }),
    // The server keeps fields that are left out.
    send: (_, once) =>
      adjustEnhancedAipParams({ hm_order_id: bot.id, base, ...purchaseChanges(before, wanted) }, once),
    isAlreadyApplied: (latest, chosen) => {
      const now = changeablePurchasesOf(latest).get(base);
      return now !== undefined && !Object.keys(purchaseChanges(now, chosen)).length;
    },
    done: $st('trade_changed_success'),
  });
