/*
 * Draws three steps of adding an account by hand: the app's list with a plus button, the form for
 * account and key, and the resulting code. Each step is a translated sentence followed by a
 * simplified screen. The screens are hidden from screen readers, which get the three sentences
 * alone.
 */
import Plus from 'lucide-react-native/icons/plus';
import { Text, View } from 'react-native';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/** Illustrates the setup in an authenticator app. Drawn with views, so that it adapts to language, theme and text size. */
export const SetupIllustration = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { whiteFont } = useTheme();
  // Pairs of label and sample value. The samples are fixed texts, not the user's own account or
  // key. Labels are also the React keys, so the two must differ.
  const fields = [
    [st('authenticator_account'), 'name@mail.com'],
    [st('authenticator_key'), 'ABCD EFGH …'],
  ];
  return (
    <View style={style.steps}>
      <Text style={style.text}>{st('authenticator_guide_add')}</Text>
      <View aria-hidden style={[style.screen, style.list]}>
        <View style={style.line} />
        <View style={[style.line, style.short]} />
        <View style={style.plus}>
          <Plus size={24} color={whiteFont} />
        </View>
      </View>
      <Text style={style.text}>{st('authenticator_guide_enter')}</Text>
      <View aria-hidden style={style.screen}>
        {fields.map(([label, example]) => (
          <View key={label} style={style.field}>
            <Text style={style.label}>{label}</Text>
            <Text style={style.example}>{example}</Text>
          </View>
        ))}
      </View>
      <Text style={style.text}>{st('authenticator_guide_code')}</Text>
      <View aria-hidden style={style.screen}>
        <Text style={style.label}>{BuildConfig.getAppShortName()}</Text>
        <Text style={style.code}>123 456</Text>
      </View>
    </View>
  );
};

/**
 * `plus` is placed absolutely inside the list's screen and adds nothing to its height, hence
 * `minHeight`: the button takes 44 plus 16 below it, which fits into 88. `end` moves it to the
 * left side in right-to-left layouts. `short` has to follow `line` in the style array, so that its
 * width of 40% replaces the 60%.
 */
const styles = createStyles((t) => ({
  steps: { gap: 12 },
  text: { ...font.body, color: t.accent },
  screen: { gap: 8, padding: 16, marginBottom: 12, borderRadius: corner.card, backgroundColor: t.fill },
  list: { minHeight: 88 },
  line: { width: '60%', height: 12, borderRadius: corner.tag, backgroundColor: t.frame },
  short: { width: '40%' },
  plus: {
    position: 'absolute',
    end: 16,
    bottom: 16,
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.action,
  },
  field: { padding: 12, borderRadius: corner.control, backgroundColor: t.card },
  label: { ...font.label, color: t.secondary },
  example: { ...font.body, color: t.accent },
  code: { ...font.figure, fontWeight: '600', fontVariant: ['tabular-nums'], color: t.accent },
}));
