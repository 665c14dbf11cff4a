/*
 * Shows a dialog with a title, an explanation and two buttons, in which the user decides the
 * outcome of the simulated captcha. It checks nothing and keeps no state: one callback reports a
 * pass, the other a cancellation.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { CenterDialog } from '@/component/overlay/CenterDialog';

interface Props {
  onPass: () => void;
  /**
   * Serves both the cancel button and the dialog's own way of cancelling, so the caller gets the
   * same answer from either.
   */
  onCancel: () => void;
}

/** Replaces the captcha of a real service in the sandbox. */
export default function SandboxCaptchaDialog({ onPass, onCancel }: Props) {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  return (
    <CenterDialog theme={theme} onCancel={onCancel}>
      <View style={style.content}>
        <Text role="heading" style={style.title}>
          {st('captcha_sandbox_title')}
        </Text>
        <Text style={style.text}>{st('captcha_sandbox_text')}</Text>
        <VButton type={VButtonType.primary} text={st('captcha_sandbox_pass')} onPress={onPass} />
        <VButton type={VButtonType.cancel} text={st('button_cancel')} onPress={onCancel} />
      </View>
    </CenterDialog>
  );
}

/**
 * The text's bottom margin of 12 adds to the gap of 12, which leaves 24 between the explanation
 * and the first button.
 */
const styles = createStyles((t) => ({
  content: { padding: 24, gap: 12 },
  title: { fontSize: 20, fontWeight: '600', textAlign: 'center', color: t.accent },
  text: { marginBottom: 12, ...font.body, textAlign: 'center', color: t.secondary },
}));
