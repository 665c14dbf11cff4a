import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import type { BotReference } from '@/bot/published/publishedBot';
import { EmptyComponent } from '@/component/loading/EmptyComponent';

/** Replaces the form if the settings of the copied bot are hidden. Its page, which the button opens, can copy it unchanged. */
export const PrivateSettings = ({ bot: { id, type } }: { bot: BotReference }) => {
  const st = useStr();
  return (
    <EmptyComponent
      drawing="sheet"
      text={st('ready_only_copied')}
      buttonText={st('rank_paste_open')}
      onPress={() => navigate('BotFeedDetail', { hmOrderId: id, hmOrderType: type })}
      style={{ paddingTop: 96 }}
    />
  );
};
