import { firstValueFrom, from, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { closedCode } from '@/bot/change/botErrors';
import { botLockKey } from '@/bot/change/changeBot';
import { readBot } from '@/bot/change/readBot';
import { fractionOf, percentFieldValue } from '@/bot/create/formNumbers';
import { publishedKey } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { GridV4FuturesShareRatio } from '@/bot/share/shareRequests';
import { change } from '@/change/change';
import { expectUnchanged } from '@/change/precondition';
import { reportOutcome } from '@/change/reportOutcome';
import { toBoolean, toNumberOrNaN } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { malformedReplyError } from '@/network/request/reply';
import { canBeCopiedAfterClose } from './copyRules';

// Users can let others, their followers, copy a bot, and get a share of the followers' profit. The owner of the bot sets the terms
// for copies, called the offer.

/** Terms on which a bot can be copied. */
export interface CopyOffer {
  /** Owner's share of a follower's profit, as a typed percentage. */
  share: string;
  /** Hides the bot's settings from followers. */
  isHidden: boolean;
  /** The bot can still be copied after it has closed. Undefined keeps the current value. */
  canCopyAfterClose?: boolean;
}

/** Terms as stored by the server. */
export interface SavedCopyOffer extends CopyOffer {
  canCopyAfterClose: boolean;
  /** Id of the bot in its public link. */
  sharedId: string;
  /** Whether the owner can hide the settings. False for copies of bots whose leader hides them. */
  canHide: boolean;
  /** Whether the owner can earn a share of followers' profit. */
  canEarn: boolean;
}

export type PublishableBot = Pick<ExchangeOrder, 'id' | 'orderType'>;

/** Despite their name, the requests of `GridV4FuturesShareRatio` are for bots of any type. */
const readOffer = ({ id, orderType }: PublishableBot) =>
  GridV4FuturesShareRatio.getOrderShareInfo(id, orderType);

/** Terms of a bot. The request creates a public link if there is none, so use it only on pages for sharing. */
export const copyOfferQuery = (bot: PublishableBot): ServerQuery<SavedCopyOffer> => ({
  key: ['botOffer', bot.id],
  queryFn: () =>
    readOffer(bot).pipe(
      map((stored) => {
        const canEarn = toBoolean(stored.enable_share_ratio);
        // All settings are sent together, so an unknown share would be overwritten.
        if (canEarn && Number.isNaN(toNumberOrNaN(stored.share_ratio))) throw malformedReplyError(stored);
        return {
          share: percentFieldValue(stored.share_ratio),
          isHidden: toBoolean(stored.parameter_hidden),
          canCopyAfterClose: toBoolean(stored.enable_follow_closed),
          sharedId: stored.shared_id,
          canHide: toBoolean(stored.allow_parameter_hidden),
          canEarn,
        };
      }),
    ),
});

/** Maximum share of a follower's profit in percent. */
const maxShare = 50;

export const profitShareProblem = (share: string): string | undefined =>
  new SafeDecimal(share).greaterThan(maxShare) ? $st('bot_publish_most', { most: maxShare }) : undefined;

/**
 * Publishes a bot, so that other users can copy it, or changes the terms of a published one. `displayedOffer`: the settings that
 * the form displayed.
 */
export const publish = (
  bot: PublishableBot,
  offer: CopyOffer,
  displayedOffer: SavedCopyOffer,
  successText: string | undefined = $st('bot_publish_done'),
) => {
  /** The bot has closed, and the new terms don't allow copies of closed bots any more. */
  let endsCopying = false;
  return change({
    lockKey: botLockKey(bot),
    kind: 'bot.publish',
    choice: offer,
    precondition: expectUnchanged({
      displayed: displayedOffer,
      load: () => from(queries.fetch({ ...copyOfferQuery(bot), staleTime: 0 })),
    }),
    steps: async ({ share, isHidden, canCopyAfterClose }, { askUser, check, send }) => {
      // `askUser` also stops the change if the user leaves the page while the terms are loading.
      const { fee_rate, allow_parameter_hidden, extra_data, enable_follow_closed } = await askUser(
        readOffer(bot),
      );
      const oldTerms = { canCopyAfterClose: toBoolean(enable_follow_closed) };
      const newTerms = { canCopyAfterClose: canCopyAfterClose ?? oldTerms.canCopyAfterClose };
      // The bot may have closed while the form was open. That only matters if the new terms don't allow copies of closed bots.
      if (!canBeCopiedAfterClose(bot, newTerms))
        await check(async () => {
          const latest = await firstValueFrom(readBot(bot));
          const hasClosed = latest?.isRunning === false;
          // If the old terms didn't allow them either, the new ones have no effect. The user reads that the bot has closed.
          if (hasClosed && !canBeCopiedAfterClose(bot, oldTerms)) throw { code: closedCode };
          endsCopying = hasClosed;
        });
      // The server replaces all settings, so those that the form doesn't have are sent back.
      const settings = {
        hm_order_id: bot.id,
        hm_order_type: bot.orderType,
        share_ratio: fractionOf(share),
        fee_rate,
        allow_parameter_hidden,
        parameter_hidden: isHidden,
        extra_data,
        enable_follow_closed: canCopyAfterClose ?? enable_follow_closed,
      };
      return send(
        (requestId) =>
          GridV4FuturesShareRatio.submitOrderShareInfo(settings, requestId).pipe(map(() => true)),
        // Called after a lost response. `undefined` means that the settings weren't saved.
        () =>
          readOffer(bot).pipe(
            map((stored) => {
              const isSaved =
                toNumberOrNaN(stored.share_ratio) === Number(settings.share_ratio) &&
                toBoolean(stored.parameter_hidden) === isHidden &&
                toBoolean(stored.enable_follow_closed) === toBoolean(settings.enable_follow_closed);
              return isSaved || undefined;
            }),
          ),
      );
    },
    onOutcome: (outcome) => {
      // A text such as "published" would be wrong for a bot that can't be copied any more.
      reportOutcome(endsCopying && successText ? $st('word_saved') : successText)(outcome);
      void queries.refresh(['botOffer', bot.id]);
      void queries.refresh(publishedKey({ id: bot.id, type: bot.orderType }));
    },
  });
};
