import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { getReferralCode } from '@/account/referral/pendingReferralCode';
import { useStr } from '@/base/texts/translate';
import { FormField } from '@/component/form/FormField';
import { useEffectOnce } from '@/component/hooks/timing';
import { ReferralPage } from './ReferralPage';
import type { ReferralsSheetParams } from './ReferralsSheetRouterName';

type Props = NativeStackScreenProps<ReferralsSheetParams, 'editReferrals'>;

/** Asks for the inviter's referral code. */
export const EditReferralSheet = ({ navigation, route }: Props) => {
  const { params } = route;
  const st = useStr();
  const [input, setInput] = useState('');
  // The next page sends the code. If the server rejects it, the user returns here, with the error in `params.rejection`. Editing
  // the code hides this error, until another rejection brings new `params`.
  const [dismissedParams, setDismissedParams] = useState<typeof params>();
  const error = params === dismissedParams ? undefined : params?.rejection;
  const code = input.trim();

  useEffectOnce(() => {
    // Prefill the code of a link that the user opened recently.
    const subscription = getReferralCode().subscribe((storedCode) =>
      setInput((text) => text || (storedCode ?? '')),
    );
    return () => subscription.unsubscribe();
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
      <FormField
        label={st('inviter_code')}
        error={error}
        value={input}
        onChange={(text) => {
          setInput(text);
          setDismissedParams(params);
        }}
        autoCapitalize="none"
        autoComplete="off"
        returnKeyType="next"
        onSubmitEditing={next}
      />
    </ReferralPage>
  );
};
