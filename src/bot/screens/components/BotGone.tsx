import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';

/** Whoever came for a bot that others can't see any more finds those that they can. */
export const BotGone = ({ text }: { text: string }) => {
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
