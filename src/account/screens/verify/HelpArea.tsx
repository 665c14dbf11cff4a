/*
 * Renders a row with up to two links below a verification form: one explains missing codes, the
 * other opens the support page. The first link pushes one of two sheets, chosen by whether the
 * caller passes a new user's phone number. Both sheets get their texts through hooks and close
 * through the shared `appSheet`, so the row keeps no state of its own.
 */
import Headphones from 'lucide-react-native/icons/headphones';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LinkButton } from '@/component/form/LinkButton';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';

/** Explains to new users what to do if no SMS arrives. */
export const NoReceiveSmsCodeTips = ({ phone }: { phone: string }) => {
  // The number goes into the text exactly as passed in. It has to arrive unmasked, or the user
  // couldn't spot a mistyped digit.
  const st = useStr();
  const style = useStyle(styles);
  return (
    <SheetContentWrap
      title={st('signUp_verify_not_get_code')}
      content={
        <View style={style.column}>
          <Text style={style.heading}>{st('signUp_verify_sms_tips_title')}</Text>
          <View style={style.box}>
            <Text style={style.boxText}>{st('signUp_verify_sms_tips_content', { phone })}</Text>
          </View>
        </View>
      }
      cancelButton={st('button_cancel')}
      onCancel={appSheet.dismissAll}
      confirmButton={st('dw_warning_contact')}
      onConfirm={() => {
        // Support is the confirm action of this sheet, and cancel only closes it. In
        // `AccountLockedSheet` the two slots are the other way round.
        navigate('SupportPage');
        appSheet.dismissAll();
      }}
    />
  );
};

/** Explains to users with an account what to do if no code arrives. Also used for sign-ups by email. */
export const CodeUnSendHelpSheet = () => {
  const st = useStr();
  return (
    <SheetContentWrap
      title={st('two_step_verify_code_unable_receive')}
      content={st('two_step_verify_code_unable_receive_des')}
      confirmButton={st('got_it_title')}
      onConfirm={appSheet.dismissAll}
    />
  );
};

/**
 * Callers derive both values from the step. A step that only takes codes from an authenticator app
 * passes `sendsCodes` as false, which leaves just the support link.
 */
interface Props {
  /** The step sends verification codes. */
  sendsCodes: boolean;
  /** A new user's phone number, shown to check for typos. */
  newPhone?: string;
}

/** Help for users who receive no code, and a link to support. */
export const HelpArea = ({ sendsCodes, newPhone }: Props) => {
  // `newPhone` matters only together with `sendsCodes`, as the link that opens either sheet is
  // missing otherwise.
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  return (
    <View style={style.area}>
      {sendsCodes && (
        <LinkButton
          isSubtle
          text={st('signUp_verify_not_get_code')}
          onPress={() =>
            appSheet.push({
              content: newPhone ? <NoReceiveSmsCodeTips phone={newPhone} /> : <CodeUnSendHelpSheet />,
            })
          }
        />
      )}
      <TouchableOpacity onPress={() => navigate('SupportPage')} style={style.contact}>
        <Headphones size={20} color={theme.secondary} />
        <Text style={style.text}>{st('dw_warning_contact')}</Text>
      </TouchableOpacity>
    </View>
  );
};

/**
 * Shared by the row and the SMS sheet. The row wraps, so a long translation moves the support link
 * to a second line instead of squeezing both.
 */
const styles = createStyles((t) => ({
  area: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 16 },
  contact: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { ...font.body, color: t.secondary },
  column: { gap: 12 },
  heading: { ...font.body, fontWeight: '600', color: t.accent },
  box: { padding: 12, borderWidth: 1, borderRadius: corner.control, borderColor: t.divider },
  boxText: { ...font.body, color: t.secondary },
}));
