import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { listingOf } from '@/bot/list/listings';
import { fractionOf, typedPercent } from '@/bot/create/typed';
import { change } from '@/component/change/change';
import { tellEnd } from '@/component/change/tellEnd';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { GridV4FuturesShareRatio } from '@/trade_api/sharing/sharedBots';
import { botInWork } from '../changeBot';

/**
 * Whether others can have followed a bot. What follows somebody itself has no settings of its own to offer, and a strategy
 * is followed with the bot that it is a part of.
 */
export const couldLead = ({ orderType, copyType, copy_bot_order_id: whole }: ExchangeOrder): boolean =>
  listingOf(orderType)?.canLead === true && copyType !== 'copy_trade' && whole === undefined;
export const canLead = (bot: ExchangeOrder): boolean => bot.isRunning && couldLead(bot);

/** How a bot is offered to others. */
export interface Offer {
  /** What its owner gets of a follower's gain, in percent as typed. */
  share: string;
  isHidden: boolean;
}

type Offered = Pick<ExchangeOrder, 'id' | 'orderType'>;

export const offerOf = ({ id, orderType }: Offered): Question<Offer> => ({
  key: ['botOffer', id],
  ask: () =>
    GridV4FuturesShareRatio.getOrderShareInfo(id, orderType).pipe(
      map(({ share_ratio, parameter_hidden }) => ({
        share: typedPercent(share_ratio),
        isHidden: parameter_hidden === true,
      })),
    ),
});

const mostShare = 50;

export const shareProblem = (share: string): string | undefined =>
  new SafeDecimal(share).greaterThan(mostShare) ? $st('bot_publish_most', { most: mostShare }) : undefined;

/** Lets others follow a bot from now on. */
export const publish = (bot: Offered, offer: Offer) =>
  change({
    thing: botInWork(bot),
    what: 'publish',
    choice: offer,
    steps: async ({ share, isHidden }, { ask, send }) => {
      const read = () => GridV4FuturesShareRatio.getOrderShareInfo(bot.id, bot.orderType);
      const { fee_rate, allow_parameter_hidden, extra_data, enable_follow_closed } = await ask(read());
      const settings = {
        hm_order_id: bot.id,
        hm_order_type: bot.orderType,
        share_ratio: fractionOf(share),
        fee_rate,
        allow_parameter_hidden,
        parameter_hidden: isHidden,
        extra_data,
        enable_follow_closed,
      };
      return send(
        (once) => GridV4FuturesShareRatio.submitOrderShareInfo(settings, once).pipe(map(() => true)),
        () =>
          read().pipe(
            map(
              ({ share_ratio, parameter_hidden }) =>
                (Number(share_ratio) === Number(settings.share_ratio) && parameter_hidden === isHidden) ||
                undefined,
            ),
          ),
      );
    },
    tell: (end) => {
      tellEnd($st('bot_publish_done'))(end);
      void queries.refresh(['botOffer', bot.id]);
    },
  });
