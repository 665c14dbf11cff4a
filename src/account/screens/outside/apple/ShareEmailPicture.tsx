/*
 * Draws two rows that look like a choice, the upper one with a coloured border and a check, the
 * lower one muted. Nothing in it can be pressed, and it is hidden from screen readers, so what it
 * shows must also be said in the text beside it.
 */
import Check from 'lucide-react-native/icons/check';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/** Which of the two choices to take in Apple's dialog. Drawn, so that it follows the language and the theme. */
export const ShareEmailPicture = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { velkor } = useTheme();
  return (
    <View aria-hidden style={style.dialog}>
      <View style={[style.choice, style.chosen]}>
        <Text style={style.text}>{st('apple_picture_share')}</Text>
        <Check size={16} strokeWidth={2.5} color={velkor} />
      </View>
      <View style={style.choice}>
        <Text style={[style.text, style.quiet]}>{st('apple_picture_hide')}</Text>
      </View>
    </View>
  );
};

/**
 * Every row has a border of 1, transparent at first, so colouring the chosen one doesn't change
 * its size. `chosen` must come after `choice` in the style list to win.
 */
const styles = createStyles((t) => ({
  dialog: { padding: 12, gap: 8, borderRadius: 12, backgroundColor: t.fill },
  choice: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 8,
    borderWidth: 1,
    borderColor: 'transparent',
    backgroundColor: t.card,
  },
  chosen: { borderColor: t.velkor },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: t.accent },
  quiet: { color: t.secondarySub },
}));
