import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { type ExpertBotKind, useExpertBots } from '@/bot/published/expertBots';
import { PagedRows } from '@/component/list/PagedRows';
import { KolBotItem } from './KolBotItem';

interface Props {
  userId: string;
  kind: ExpertBotKind;
  /** The page shows the bots of the signed-in user, who can't copy them. */
  isOwn: boolean;
}

const emptyTexts = {
  // Bots that the user leads, so that others can copy them.
  copyBot: 'expert_bots_none_leading',
  runningBot: 'expert_bots_none_running',
  closedBot: 'expert_bots_none_ended',
} as const;

/** Published bots of a user, embedded in a scrolling page. */
export const ExpertBots = ({ userId, kind, isOwn }: Props) => {
  const st = useStr();
  return (
    <View style={{ paddingHorizontal: 16, paddingTop: 12 }}>
      <PagedRows pages={useExpertBots(userId, kind)} emptyState={st(emptyTexts[kind])} drawing="bot">
        {(order) => <KolBotItem key={order.id} order={order} canBeCopied={!isOwn} />}
      </PagedRows>
    </View>
  );
};
