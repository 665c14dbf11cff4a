/*
 * Fills the page with a centred title and optional text, above up to two buttons. The title and
 * text also go to `useAnnouncement`, so the spoken and the visible message come from the same
 * props. Each button is drawn only if its action is given.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useAnnouncement } from '@/component/text/ErrorText';

interface Action {
  title: string;
  onPress: () => void;
}

interface Props {
  title: string;
  text?: string;
  /**
   * Spread into `PrimaryButton` as it is, so the fields of `Action` must keep the names of that
   * button's props.
   */
  action?: Action;
  /** Secondary action. */
  other?: Action;
}

/** Replaces a page that can't be shown, with an explanation and actions. */
export const PageProblemMessage = ({ title, text, action, other }: Props) => {
  const style = useStyle(styles);
  // Dropping a missing or empty text first avoids a dangling separator: "Offline" and "Try later"
  // become "Offline. Try later", and a title alone stays "Offline".
  useAnnouncement([title, text].filter(Boolean).join('. '));
  return (
    <View style={style.page} role="alert" aria-live="polite">
      <View style={style.texts}>
        <Text style={style.title} role="heading">
          {title}
        </Text>
        {text !== undefined && <Text style={style.text}>{text}</Text>}
      </View>
      {action && <PrimaryButton {...action} />}
      {other && (
        <TouchableOpacity onPress={other.onPress} style={style.other}>
          <Text style={style.otherText}>{other.title}</Text>
        </TouchableOpacity>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, justifyContent: 'center', padding: 32, backgroundColor: t.bg },
  texts: { gap: 8, marginBottom: 24 },
  title: { fontSize: 20, fontWeight: '600', color: t.accent, textAlign: 'center' },
  text: { ...font.body, color: t.secondary, textAlign: 'center' },
  other: { height: 48, alignItems: 'center', justifyContent: 'center', marginTop: 8 },
  otherText: { fontSize: 16, fontWeight: '600', color: t.accent },
}));
