import Headphones from 'lucide-react-native/icons/headphones';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useAppSheet } from '@/component/sheet/appSheet';
import { CodeUnSendHelpSheet } from './CodeUnSendHelpSheet';
import { LinkButton } from '@/component/form/LinkButton';
import { NoReceiveSmsCodeTips } from './fields/NoReceiveSmsCodeTips';

interface Props {
  /** Codes are sent for this step. */
  hasSentCodes: boolean;
  /** A new user's number, which may be wrong. */
  newPhone?: string;
}

/** For users who get no code, or can't go on at all. */
export const HelpArea = ({ hasSentCodes, newPhone }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const sheet = useAppSheet();
  return (
    <View style={style.area}>
      {hasSentCodes && (
        <LinkButton
          isQuiet
          text={st('signUp_verify_not_get_code')}
          onPress={() =>
            sheet.push({
              snapPoints: [400],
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

const styles = createStyles((t) => ({
  area: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 16 },
  contact: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { fontSize: 14, lineHeight: 20, color: t.secondary },
}));
