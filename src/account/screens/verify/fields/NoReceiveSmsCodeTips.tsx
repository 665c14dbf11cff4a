/*
 * Advises a user whose code has not arrived, with the phone number from the caller inserted into
 * the translated text. It holds no state and requests no new code: the user can only dismiss the
 * advice or go on to the support page.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useAppSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';

/** What to do when a code does not reach the phone. */
export const NoReceiveSmsCodeTips = ({ phone }: { phone: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Handed to the wrap as a prop, while the texts below take their colours from `style`.
  const theme = useTheme();
  const sheet = useAppSheet();
  return (
    <SheetContentWrap
      theme={theme}
      title={st('signUp_verify_not_get_code')}
      content={
        <View style={style.column}>
          <Text style={style.heading}>{st('signUp_verify_sms_tips_title')}</Text>
          <View style={style.box}>
            <Text style={style.text}>{st('signUp_verify_sms_tips_content', { phone })}</Text>
          </View>
        </View>
      }
      cancelButton={st('button_cancel')}
      onCancel={sheet.dismissAll}
      confirmButton={st('dw_warning_contact')}
      onConfirm={() => {
        // Cancelling only dismisses. Here the support page is requested first, and the sheets are
        // dismissed afterwards in the same press.
        navigate('SupportPage');
        sheet.dismissAll();
      }}
    />
  );
};

const styles = createStyles((t) => ({
  column: { gap: 12 },
  heading: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  box: { padding: 12, borderWidth: 1, borderRadius: 8, borderColor: t.divider },
  text: { fontSize: 14, lineHeight: 20, color: t.secondary },
}));
