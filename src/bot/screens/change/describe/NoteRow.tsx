/*
 * Shows a bot's note below a title, and opens the editor for it on a tap. The bot's state decides
 * between three results: a row that can be tapped, a note that can only be read, or nothing at
 * all.
 */
import StickyNote from 'lucide-react-native/icons/sticky-note';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { isCopiedStrategy } from '@/bot/card/pageOfBot';
import { noteOf } from '@/bot/change/describe/nameAndNote';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { showNote } from '@/bot/screens/change/openers';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { report } from '@/network/report/analytics';

/** The user's note about a bot. It can be edited while the bot is running. */
export const NoteRow = ({ bot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const note = noteOf(bot);
  // Neither groups nor the bots that a copy bot runs have notes.
  const canWrite = bot.isRunning && !isCopiedStrategy(bot) && !kindOf(bot.orderType)?.service.isGroup;
  // A closed bot still shows the note it has, but without one there would only be a hint that
  // can't be followed. This return has to stay below the hooks, as React requires the same hooks
  // in each render, and a bot can stop running while it is displayed.
  if (!note && !canWrite) return null;
  const write = () => {
    report('fw_detail_edit_note');
    showNote(bot);
  };
  // The hint only appears for bots that can be edited, because the return above covers the others.
  // An empty note counts as none.
  return (
    <View style={style.note}>
      <Text style={style.title}>{st('word_note')}</Text>
      <TouchableOpacity disabled={!canWrite} onPress={write} style={style.row}>
        <Text style={[style.text, !note && style.hint]}>{note || st('bot_note_hint')}</Text>
        {canWrite && <StickyNote size={16} color={secondary} />}
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  note: { gap: 8 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  // Allows long words to wrap.
  text: { flex: 1, minWidth: 0, ...font.body, color: t.accent },
  hint: { color: t.secondary },
}));
