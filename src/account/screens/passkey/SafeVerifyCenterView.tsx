/*
 * Shows a card with a title, a text about the timeout and one button. It keeps no state and closes
 * nothing itself: the button only calls `onConfirm`, so the caller decides what happens next.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';

/** Tells that nobody has opened the link in time. */
export const SafeVerifyCenterView = ({ onConfirm }: { onConfirm: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  // `useDialogTitleId` is a hook although it is called within the JSX, so the title must not
  // become conditional. The 5 minutes only fill in the text; no timer runs here.
  return (
    <View style={style.card}>
      <Text id={useDialogTitleId()} role="heading" style={style.title}>
        {st('withdraw_safe_verify_timeout_title')}
      </Text>
      <Text style={style.text}>{st('withdraw_safe_verify_timeout_desc', { minute: 5 })}</Text>
      <VButton type={VButtonType.primary} text={st('confirm_title')} onPress={onConfirm} />
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { padding: 24, gap: 12, borderRadius: 12, backgroundColor: t.card },
  title: { fontSize: 20, lineHeight: 28, fontWeight: '600', textAlign: 'center', color: t.accent },
  text: { marginBottom: 12, fontSize: 14, lineHeight: 20, textAlign: 'center', color: t.secondary },
}));
