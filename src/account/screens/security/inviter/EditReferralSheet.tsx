import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useEffectOnce } from '@/component/hooks/timing';
import { CustomInput } from '@/trade_ui/input/CustomInput';
import { getReferralCode } from '../../password/pendingReferralCode';
import { ReferralPage } from './ReferralPage';
import type { ReferralsSheetParams } from './ReferralsSheetRouterName';

type Props = NativeStackScreenProps<ReferralsSheetParams, 'editReferrals'>;

/** Takes the code of whoever has invited the user. */
export const EditReferralSheet = ({ navigation, route }: Props) => {
  const { params } = route;
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const [typed, setTyped] = useState('');
  /** The refusal that the user has answered by typing on. */
  const [answered, setAnswered] = useState<typeof params>();
  const refusal = params === answered ? undefined : params?.refusal;
  const code = typed.trim();

  useEffectOnce(() => {
    // Somebody has shared something with the user a short while ago.
    const reading = getReferralCode().subscribe((pending) => setTyped((text) => text || (pending ?? '')));
    return () => reading.unsubscribe();
  });

  const next = () => {
    if (code) navigation.navigate('reconfirmReferrals', { code });
  };
  return (
    <ReferralPage
      title={st('inviter_enter_title')}
      button={st('verify_continue')}
      isDisabled={!code}
      onPress={next}
    >
      <Text style={style.text}>{st('inviter_enter_text')}</Text>
      <CustomInput
        theme={theme}
        label={st('inviter_code')}
        labelStyle={refusal !== undefined && { color: theme.error }}
        borderColor={refusal === undefined ? undefined : theme.error}
        aria-invalid={refusal !== undefined}
        value={typed}
        onTextChanged={(text) => {
          setTyped(text);
          setAnswered(params);
        }}
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="off"
        returnKeyType="next"
        onSubmitEditing={next}
        style={style.input}
      />
      {refusal !== undefined && (
        <Text role="alert" style={style.refusal}>
          {refusal}
        </Text>
      )}
    </ReferralPage>
  );
};

const styles = createStyles((t) => ({
  text: { fontSize: 14, lineHeight: 20, color: t.secondary },
  input: { minHeight: 46, marginTop: 8 },
  refusal: { marginTop: -8, fontSize: 12, lineHeight: 16, color: t.error },
}));
