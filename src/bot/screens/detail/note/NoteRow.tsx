import { ParamsList } from '@/component/list/ParamsList';
import { useStr } from '@/base/texts/translate';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { showNote } from '../../change/openers';

/** What the user has written down about a bot. A press changes it. */
export const NoteRow = ({ bot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  if (!bot.note) return null;
  return (
    <TouchableOpacity role="button" onPress={() => showNote(bot)}>
      <ParamsList data={[{ title: st('bot_note'), value: bot.note }]} />
    </TouchableOpacity>
  );
};
