/*
 * Shows the bots of the group whose id comes from the route, under the group's name. The name is
 * taken from the live bot orders. A query for the group is enabled only while it is missing there,
 * and a general title is shown meanwhile.
 */
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { useBotOrder } from '@/bot/live/botOrders';
import { ownBotQuery } from '@/bot/screens/components/ownBotQuery';
import { botNameOf } from '@/bot/views/botName';
import { useQuery } from '@/network/query/useQuery';
import { BotOrderList } from './BotOrderList';

/** The list of bots in a group, which combines several of the user's bots under one name. */
export default function BotGroupPage() {
  const st = useStr();
  const { groupId = '' } = useParams('BotGroupPage') ?? {};
  const group = useBotOrder(groupId);
  useQuery({
    ...ownBotQuery({ id: groupId, orderType: 'order_group' }),
    enabled: groupId !== '' && !group,
  });
  return (
    <SignedInPage title={group ? botNameOf(group) : st('bot_group_bots')}>
      <BotOrderList groupId={groupId} />
    </SignedInPage>
  );
}
