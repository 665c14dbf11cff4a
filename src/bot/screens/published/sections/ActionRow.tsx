import { useAccountInfoNameID } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { BotFeedEntry } from '@/bot/published/actions';
import { actionTitle } from '@/bot/published/actionTitle';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { isolatedName } from '@/community/people/isolatedName';
import { WriteButton } from '@/community/views/discussion/WriteButton';
import { FoldableText } from '@/community/views/text/FoldableText';
import { Pictures } from '@/community/views/text/Pictures';
import { RecordCard } from '@/component/row/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import { coinName } from '@/market/pair/coinName';
import { balanceFormat } from '@/network/number/moneyFormat';
import { EntryDiscussion } from './EntryDiscussion';

interface Props {
  bot: PublishedBot;
  entry: BotFeedEntry;
  /** The user is the leader who has done this, and can still publish an explanation for the copiers. */
  isUnexplained?: boolean;
  /** Whether to show likes and comments. */
  hasDiscussion?: boolean;
}

/**
 * An action on a published bot, such as an added investment. The leader has published the bot so that other users, the copiers, can
 * start the same one.
 */
export const ActionRow = ({ bot, entry, isUnexplained = false, hasDiscussion = true }: Props) => {
  const st = useStr();
  const num = useNum();
  const user = useAccountInfoNameID();
  const { author, time, amount, coin, text, pictures } = entry;
  const isLeader = author.id !== '' && author.id === bot.owner;
  const isOwn = author.id !== '' && author.id === user.userId;
  const authorName = () => {
    if (isLeader) return bot.leader;
    // The server can omit the name.
    return author.name || (isOwn ? user.nickname : undefined);
  };
  const userName = isolatedName(authorName() ?? '') || st('copy_bot_action_somebody');
  const explain = () =>
    navigate('ContentPostPage', {
      hmOrderId: bot.id,
      hmOrderType: bot.type,
      feedId: entry.id,
      action: entry.action,
    });
  return (
    <RecordCard
      title={actionTitle(entry, { someone: userName, isLeader, type: bot.type })}
      time={time}
      value={
        amount !== undefined && (
          <CurrencyText
            text={num(amount, balanceFormat(amount, coinName(coin)))}
            currency={coinName(coin)}
            // Long names wrap, amounts don't.
            textStyle={{ flexShrink: 0 }}
          />
        )
      }
    >
      {text !== '' && <FoldableText text={text} />}
      <Pictures urls={pictures} />
      {isUnexplained && <WriteButton text={st('published_explain')} onPress={explain} />}
      {hasDiscussion && <EntryDiscussion bot={bot} entry={entry} />}
    </RecordCard>
  );
};
