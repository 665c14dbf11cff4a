import { useStr } from '@/base/texts/translate';
import { newBotLockKey } from '@/bot/create/startBot';
import { openCreatedBot } from '@/bot/screens/create/openCreatedBot';
import { useRecentlyUnanswered } from '@/change/recovery/unanswered';
import { HorizontalTips } from '@/component/layout/HorizontalTips';

/** Notice above an empty form that the previous bot may have started although its response was lost. */
export const UnansweredBotNotice = () => {
  const st = useStr();
  if (!useRecentlyUnanswered(newBotLockKey)) return null;
  return (
    <HorizontalTips
      text={st('bot_start_lost')}
      buttonText={st('bot_start_unknown_open')}
      // `undefined`, as the new bot's id is unknown: opens the list of running bots.
      onButtonPress={() => openCreatedBot(undefined)}
    />
  );
};
