import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';

/** Shown if a published bot is no longer available; links to the other published bots. */
export const BotUnavailable = ({ text }: { text: string }) => {
  const st = useStr();
  return (
    <EmptyComponent
      text={text}
      drawing="bot"
      buttonText={st('rank_paste_all')}
      onPress={() => navigate('BotRankPage')}
      style={{ paddingTop: 96 }}
    />
  );
};
