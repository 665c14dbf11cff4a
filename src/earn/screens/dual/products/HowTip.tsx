/*
 * Shows a short translated tip in a bordered box beside a button that opens the introduction. The
 * emphasis comes from the translation itself: the text is cut at its style tags, and the pieces
 * between an opening and a closing tag are drawn bold.
 */
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { openDualIntro } from './openers';

/** Main risk of dual investments, with a link to the full explanation. */
export const HowTip = () => {
  // The split relies on tags that come in pairs. "Risk: <style>no early exit</style> here" gives
  // three parts, and index 1 is the bold one. A text that starts with a tag yields an empty first
  // part, so odd indexes still hold the marked words.
  const { st } = useDualTexts();
  const style = useStyle(styles);
  return (
    <View style={style.box}>
      <Text style={style.text}>
        {st('dual_list_tip')
          .split(/<\/?style>/)
          // Every second part was inside the <style> tags.
          .map((part, index) => (
            <Text key={part} style={index % 2 === 1 && style.strong}>
              {part}
            </Text>
          ))}
      </Text>
      <TouchableOpacity hitSlop={8} onPress={() => void openDualIntro()} style={style.button}>
        <Text style={style.buttonText}>{st('dual_intro_open')}</Text>
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderWidth: 1,
    borderRadius: corner.card,
    borderColor: t.divider,
  },
  text: { flex: 1, ...font.label, color: t.secondary },
  strong: { fontWeight: '600', color: t.accent },
  button: {
    minHeight: 32,
    justifyContent: 'center',
    paddingHorizontal: 12,
    borderRadius: 16,
    backgroundColor: t.fill,
  },
  buttonText: { ...font.label, fontWeight: '600', color: t.accent },
}));
