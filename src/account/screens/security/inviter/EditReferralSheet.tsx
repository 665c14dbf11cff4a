import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { Text } from 'react-native';
import { getReferralCode } from '@/account/referral/pendingReferralCode';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FormField } from '@/component/form/FormField';
import { useEffectOnce } from '@/component/hooks/timing';
import { ReferralPage } from './ReferralPage';
import type { ReferralsSheetParams } from './ReferralsSheetRouterName';

type Props = NativeStackScreenProps<ReferralsSheetParams, 'editReferrals'>;

/** Takes the code of whoever has invited the user. */
export const EditReferralSheet = ({ navigation, route }: Props) => {
  const { params } = route;
  const st = useStr();
  const style = useStyle(styles);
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
      <FormField
        label={st('inviter_code')}
        error={refusal}
        value={typed}
        onChange={(text) => {
          setTyped(text);
          setAnswered(params);
        }}
        autoCapitalize="none"
        autoComplete="off"
        returnKeyType="next"
        onSubmitEditing={next}
      />
    </ReferralPage>
  );
};

const styles = createStyles((t) => ({
  text: { marginBottom: 8, ...font.body, color: t.secondary },
}));
