/*
 * Turns one entry of a bot's feed into a row with a sentence, a time and, if known, a sum. It
 * first settles who acted, then picks the sentence by action, actor and type of bot, and finally
 * wraps it if the money is still on the way.
 */
import { useAccountInfoNameID } from '@/account/state/accountHooks';
import { useTranslators } from '@/base/texts/numbers';
import { coinName } from '@/bot/card/figureTexts';
import type { FeedAction } from '@/bot/published/feed/actions';
import type { PublishedBot } from '@/bot/published/record';
import { RecordCard } from '@/component/list/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';

const titles = {
  create: 'copy_bot_action_share',
  open: 'copy_bot_action_open',
  close: 'copy_bot_action_close',
  invest_in: 'copy_bot_action_invest_in',
} as const;
/** A plan is paid for with each purchase: nobody opens or closes it with a sum. */
const planTitles = {
  ...titles,
  open: 'copy_bot_action_open_enhanced_aip',
  close: 'copy_bot_action_close_enhanced_aip',
} as const;
/**
 * `Object.hasOwn` ignores inherited keys: with `in`, an action called "toString" would pass as
 * known and yield no text id.
 */
const isKnown = (action: string): action is keyof typeof titles => Object.hasOwn(titles, action);

interface Props {
  bot: PublishedBot;
  action: FeedAction;
  /** Its money is still on the way. */
  isWaiting?: boolean;
}

/** One thing that somebody has done with a published bot. */
export const ActionRow = ({ bot, action, isWaiting = false }: Props) => {
  const { $st, $num } = useTranslators();
  const user = useAccountInfoNameID();
  const { userId, nickname, time, amount, coin, isLarge } = action;
  // Without the check for `undefined`, an action without a user would count as the leader's if the
  // bot had no `owner` either.
  const isLeader = userId !== undefined && userId === bot.owner;
  const own = userId !== undefined && userId === user.userId ? user.nickname : undefined;
  // `||` also skips empty names. A leader goes by `bot.leader`, others by the nickname in the
  // action, then by the user's own if the action is theirs, and at last by "somebody".
  const someone = (isLeader ? bot.leader : nickname || own) || $st('copy_bot_action_somebody');
  const title = () => {
    if (!isKnown(action.action)) return $st('copy_bot_action_other', { someone });
    // The special cases come before the tables, so a leader's "open" gets the text for a start
    // even if the bot is a plan. A large "invest_in" has its own text, whoever made it.
    if (action.action === 'invest_in' && isLarge)
      return $st('copy_enhance_aip_large_amount_invest', { someone });
    if (isLeader && action.action === 'open') return $st('copy_bot_action_start', { someone });
    if (isLeader && action.action === 'close') return $st('copy_bot_action_end', { someone });
    return $st((bot.type === 'enhanced_aip' ? planTitles : titles)[action.action], { someone });
  };
  // An amount of 0 is shown, as only `undefined` hides the value. A `precision` of 0 counts as
  // missing and becomes 8.
  return (
    <RecordCard
      title={isWaiting ? $st('copy_bot_action_waiting', { action: title() }) : title()}
      time={time}
      value={
        amount !== undefined && (
          <CurrencyText
            text={$num(amount, { precision: bot.precision || 8 })}
            currency={coinName(coin)}
            // A long name breaks, an amount never does.
            textStyle={{ flexShrink: 0 }}
          />
        )
      }
    />
  );
};
