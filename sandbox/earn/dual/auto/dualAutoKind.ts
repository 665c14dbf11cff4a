// Simulates bots for dual investments.

import { day } from '../../../core/spans';
import type { Kind } from '../../../exchange/bots/bot';
import { isJsonObject, type JsonObject } from '../../../market/wire';
import { type DualCycle, startDualInvestment } from '../dualCycle';
import { decimalsOf } from '../dualMarkets';
import {
  coinsOf,
  type DualOffer,
  offerDayStart,
  offerOf,
  offersOf,
  quoteOf,
  withProductPair,
} from '../dualProducts';
import { dualTerms } from '../dualTerms';
import { redeemEarly, redemptionOf, rejectWrongState } from '../redeemEarly';
import { chooseOffer, readKind } from './chooseOffer';
import { createEnding } from './ending';
import { createFunds } from './funds';
import type { TransferType } from './transfer';

const objectIn = (request: JsonObject, name: string): JsonObject => {
  const part = request[name];
  return isJsonObject(part) ? part : {};
};

/** Makes one dual investment after the other, by the user's criteria. DUAL_BASE investments sell the base coin, others buy it. */
export const dualAutoBot: Kind = {
  type: 'dual_auto',
  // Listed with the user's dual investments instead of their bots.
  isBot: false,
  complete: (request) => ({
    ...withProductPair(request, objectIn(request, 'first_invest').product_id),
    ...(request.copy_from !== undefined && { copy_type: 'copy_trade' }),
  }),
  terms: (request, _pair, core) => {
    // Rejects unknown kinds.
    readKind(request.sub_order_type);
    return dualTerms(core, objectIn(request, 'first_invest'));
  },
  start: (desk, request) => {
    const kind = readKind(request.sub_order_type);
    /** Buys and sells in turn. The other kinds end when their coins have been exchanged once. */
    const isCycling = kind === 'cycle_buy' || kind === 'adv_cycle_buy';
    const createTime = desk.now();
    const firstOffer = offerOf(desk.core, objectIn(request, 'first_invest').product_id, createTime);
    const { base, quote, currency, type: firstType } = firstOffer;
    const funds = createFunds(desk, firstOffer, isCycling);
    const { rounds, transfer } = funds;

    let settings = objectIn(request, 'conf');
    /** Changed settings, which apply from the next round on. */
    let changedSettings: JsonObject = {};

    const startInvestment = (offer: DualOffer): DualCycle => {
      const [coin] = coinsOf(offer);
      const amount = funds.held(coin);
      rounds.open(coin, amount);
      return startDualInvestment(desk, offer, quoteOf(offer, desk.now()), amount, {
        id: `${desk.id}-${rounds.count()}`,
        tag: String(request.invest_tag),
        settled: () => onRoundSettled(),
      });
    };
    /** The current investment. Each round consists of one. */
    let investment = startInvestment(firstOffer);
    const ending = createEnding(desk, () => !investment.hasSettled());

    const startNextRound = () => {
      const now = desk.now();
      // An empty value removes a setting.
      settings = Object.fromEntries(
        Object.entries({ ...settings, ...changedSettings }).filter(([, setting]) => setting !== ''),
      );
      changedSettings = {};
      funds.settleTransfer();
      const offer = chooseOffer(kind, settings, offersOf(desk.core, firstOffer, now), {
        isSelling: funds.held(base) > 0n,
        price: desk.price(),
        // When selling, this is the price at which the coins were bought.
        boughtAt: funds.conversionPrice(),
        now,
      });
      if (offer) {
        investment = startInvestment(offer);
        return;
      }
      if (!isCycling) {
        ending.endNow('undeal_closed');
        return;
      }
      // Without a matching offer, a cycling bot keeps its last payout uninvested, and looks again on the next day.
      investment.markAsPaid();
      desk.at(offerDayStart(now) + day, startNextRound);
    };
    const onRoundSettled = () => {
      funds.endRound('close', investment);
      if (investment.isConverted() && !isCycling) ending.endNow('changed');
      else if (ending.isClosing()) ending.endNow('user_closed');
      // The user has chosen a single round.
      else if (request.auto_state === 'close') ending.endNow('undeal_closed');
      else startNextRound();
    };

    // "bb" stands for a pair of two coins, such as ETH and BTC. For all others, `quote` is the dollar of the index price.
    const cyclingCategory = quote === currency ? 'auto_cycle_bb' : 'auto_cycle';
    const singleCategory = firstType === 'DUAL_BASE' ? 'auto_covered_gain' : 'auto_bottom_gain';

    const requestTransfer = (type: TransferType) => (body: JsonObject) =>
      ending.isRunning() ? transfer.ask(type, body) : rejectWrongState();
    return {
      record: () => ({
        hm_order_id: desk.id,
        hm_order_type: 'dual_auto',
        client_order_id: request.client_order_id,
        sub_order_type: kind,
        invest_tag: request.invest_tag,
        cate_type: isCycling ? cyclingCategory : singleCategory,
        hm_order_conf: settings,
        ...(Object.keys(changedSettings).length > 0 && { prepare_conf: changedSettings }),
        base,
        quote,
        currency,
        base_precision: decimalsOf(base),
        currency_precision: decimalsOf(currency),
        origin_dual_type: firstType,
        current_dual_type: investment.offer.type,
        create_time: createTime,
        ...ending.record(),
        ...funds.record(investment, ending.until()),
        ...(!ending.hasStopped() && transfer.record()),
        current_invest: investment.record(),
      }),
      // Called at every end of the bot, whatever the reason.
      close: () => {
        ending.recordClosing();
        investment.markAsPaid();
        transfer.cancelPending();
      },
      // Leaders of other bots get a share of the interest only, leaders of cycling ones of the whole increase in value.
      ...(!isCycling && { gained: funds.gained }),
      agreedSellPrice: () =>
        !investment.hasSettled() && investment.offer.type === 'DUAL_BASE'
          ? investment.offer.strike
          : undefined,
      actions: {
        cancel: ending.endAfterRound,
        resume: ending.keepRunning,
        redeem: (body) =>
          ending.hasStopped()
            ? rejectWrongState()
            : redeemEarly(investment, body, () => {
                funds.endRound('redeem', investment);
                ending.endAfterPayout('redeem_closed');
              }),
        adjust_params: ({ conf: newSettings }) => {
          if (!ending.isRunning()) return rejectWrongState();
          changedSettings = { ...changedSettings, ...(isJsonObject(newSettings) && newSettings) };
          return undefined;
        },
        invest: requestTransfer('transfer_in'),
        take_out: requestTransfer('transfer_out'),
        cancel_transfer: transfer.cancel,
      },
      checks: {
        invest: () => transfer.check('transfer_in'),
        take_out: () => transfer.check('transfer_out'),
      },
      lists: {
        trades: rounds.list,
        balances_line: () => rounds.worthLine(desk.core, desk.pair, ending.until()),
        redemption: ({ client_dual_id }) =>
          redemptionOf(client_dual_id === investment.id && !ending.hasStopped() ? investment : undefined),
      },
    };
  },
};
