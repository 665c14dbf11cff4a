import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { readBot } from '@/bot/change/readBot';
import { botQueryKey, useBotOrder } from '@/bot/live/botOrders';
import { botNameOf } from '@/bot/views/botName';
import { useQuery } from '@/network/query/useQuery';
import { BotOrderList } from './BotOrderList';

/** The list of bots in a group, which combines several of the user's bots under one name. */
export default function BotGroupPage() {
  const st = useStr();
  const { groupId = '' } = useParams('BotGroupPage') ?? {};
  const group = useBotOrder(groupId);
  // `readBot` stores the loaded group, which `useBotOrder` then returns.
  useQuery({
    key: [...botQueryKey, 'one', 'order_group', groupId],
    queryFn: () => readBot({ id: groupId, orderType: 'order_group' }),
    enabled: groupId !== '' && !group,
  });
  return (
    <SignedInPage title={group ? botNameOf(group) : st('bot_group_bots')}>
      <BotOrderList groupId={groupId} />
    </SignedInPage>
  );
}
