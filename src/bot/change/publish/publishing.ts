import { from, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { botLockKey } from '@/bot/change/changeBot';
import { fractionOf, typedPercent } from '@/bot/create/typed';
import { listingOf } from '@/bot/list/listings';
import { publishedKey } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isCopyType } from '@/bot/read/follows';
import { GridV4FuturesShareRatio } from '@/bot/share/shareRequests';
import { edits } from '@/change/basis';
import { change } from '@/change/change';
import { reportOutcome } from '@/change/reportOutcome';
import { flagOf, toNumberOrNaN } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { malformedReplyError } from '@/network/request/reply';

/**
 * Whether others can have followed a bot. What follows somebody itself has no settings of its own to offer, and a strategy
 * is followed with the bot that it is a part of.
 */
export const couldLead = ({ orderType, copyType, copy_bot_order_id: whole }: ExchangeOrder): boolean =>
  listingOf(orderType)?.canLead === true && !isCopyType(copyType) && whole === undefined;
export const canLead = (bot: ExchangeOrder): boolean => bot.isRunning && couldLead(bot);
/** Whether its owner can say on which terms others begin the same. */
export const hasTerms = (bot: ExchangeOrder): boolean =>
  canLead(bot) ||
  (bot.isRunning && bot.orderType === ExchangeOrderType.gridV4Futures && !isCopyType(bot.copyType));

/** How a bot is offered to others. */
export interface Offer {
  /** What its owner gets of a follower's gain, in percent as typed. */
  share: string;
  /** Others don't see how it is set. */
  isHidden: boolean;
  /** Others can still begin the same once it has ended. Nothing where that stays as it is. */
  isOpenLate?: boolean;
}

/** The same as the servers keep it. */
export interface KeptOffer extends Offer {
  isOpenLate: boolean;
  /** Names the bot in its public link. */
  sharedId: string;
  /** Its owner decides who sees the settings: those of a copy are its leader's. */
  canHide: boolean;
  /** Its owner can get something of what others gain. */
  canEarn: boolean;
}

export type Offered = Pick<ExchangeOrder, 'id' | 'orderType'>;

const readOffer = ({ id, orderType }: Offered) => GridV4FuturesShareRatio.getOrderShareInfo(id, orderType);

/** Asking makes a link for the bot, if it has none yet: for pages on which its owner wants to share it. */
export const offerOf = (bot: Offered): Question<KeptOffer> => ({
  key: ['botOffer', bot.id],
  ask: () =>
    readOffer(bot).pipe(
      map((kept) => {
        const canEarn = flagOf(kept.enable_share_ratio);
        // Settings are sent as a whole: who changes another one would give this up without knowing.
        if (canEarn && Number.isNaN(toNumberOrNaN(kept.share_ratio))) throw malformedReplyError(kept);
        return {
          share: typedPercent(kept.share_ratio),
          isHidden: flagOf(kept.parameter_hidden),
          isOpenLate: flagOf(kept.enable_follow_closed),
          sharedId: kept.shared_id,
          canHide: flagOf(kept.allow_parameter_hidden),
          canEarn,
        };
      }),
    ),
});

const mostShare = 50;

export const shareProblem = (share: string): string | undefined =>
  new SafeDecimal(share).greaterThan(mostShare) ? $st('bot_publish_most', { most: mostShare }) : undefined;

/** Publishes a bot, so that other users can follow it. `seen`: the settings that the form displayed. */
export const publish = (
  bot: Offered,
  offer: Offer,
  seen: KeptOffer,
  said: string | undefined = $st('bot_publish_done'),
) =>
  change({
    lockKey: botLockKey(bot),
    what: 'bot.publish',
    choice: offer,
    basis: edits<Offer>({
      seen: { share: seen.share, isHidden: seen.isHidden, isOpenLate: seen.isOpenLate },
      load: () => from(queries.fetch({ ...offerOf(bot), freshFor: 0 })),
    }),
    steps: async ({ share, isHidden, isOpenLate }, { ask, send }) => {
      const { fee_rate, allow_parameter_hidden, extra_data, enable_follow_closed } = await ask(
        readOffer(bot),
      );
      const settings = {
        hm_order_id: bot.id,
        hm_order_type: bot.orderType,
        share_ratio: fractionOf(share),
        fee_rate,
        allow_parameter_hidden,
        parameter_hidden: isHidden,
        extra_data,
        enable_follow_closed: isOpenLate ?? enable_follow_closed,
      };
      return send(
        (once) => GridV4FuturesShareRatio.submitOrderShareInfo(settings, once).pipe(map(() => true)),
        () =>
          readOffer(bot).pipe(
            map(
              (kept) =>
                (toNumberOrNaN(kept.share_ratio) === Number(settings.share_ratio) &&
                  flagOf(kept.parameter_hidden) === isHidden &&
                  flagOf(kept.enable_follow_closed) === flagOf(settings.enable_follow_closed)) ||
                undefined,
            ),
          ),
      );
    },
    tell: (end) => {
      reportOutcome(said)(end);
      void queries.refresh(['botOffer', bot.id]);
      void queries.refresh(publishedKey({ id: bot.id, type: bot.orderType }));
    },
  });
