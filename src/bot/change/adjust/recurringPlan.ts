import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { adjustEnhancedAipParams } from '@/bot/change/botActions';
import { withoutPrecondition } from '@/bot/change/changeBot';
import { changeSetting } from '@/bot/change/changeSetting';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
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

/** Purchases that can be changed while the plan runs. Empty for the older type `aip`, which doesn't support that. */
export const changeablePurchasesOf = (bot: ExchangeOrder): ReadonlyMap<string, Purchase> => {
  const canBeChanged = kindOf(bot.orderType)?.service.hasPurchasePlan;
  return canBeChanged ? purchasesByCoin(bot) : new Map();
};

/** Compares texts as numbers: an empty price limit equals 0. */
const isSame = (left: string, right: string) => Number(left) === Number(right);

/** Changed fields for the request. A price limit of 0 removes it. */
export const purchaseChanges = (before: Purchase, requested: Purchase) =>
  omitEmptyFields({
    interval: isSame(before.interval, requested.interval) ? undefined : Number(requested.interval),
    per_volume: isSame(before.amount, requested.amount) ? undefined : requested.amount,
    price_limit: isSame(before.priceLimit, requested.priceLimit) ? undefined : requested.priceLimit || '0',
  });

/**
 * Changes the recurring purchase of one coin. `before` is what the form displayed. Another device may have changed the plan since:
 * that is no reason to stop (`withoutPrecondition`), as the request contains only the fields that the user has changed.
 */
export const changePurchase = (bot: ExchangeOrder, base: string, before: Purchase, requested: Purchase) =>
  changeSetting(withoutPrecondition(bot, 'sends only what the user has changed'), {
    kind: `purchase/${base}`,
    choice: requested,
    send: (_, requestId) =>
      adjustEnhancedAipParams(
        { hm_order_id: bot.id, base, ...purchaseChanges(before, requested) },
        requestId,
      ),
    isAlreadyApplied: (latest, purchase) => {
      const currentPurchase = changeablePurchasesOf(latest).get(base);
      return currentPurchase !== undefined && !Object.keys(purchaseChanges(currentPurchase, purchase)).length;
    },
    done: $st('trade_changed_success'),
  });
