/*
 * Collects country, name, id number and the accepted declarations, and turns them into a request
 * during each render. Submitting sends that request through `submitLevelOne`, whose callbacks
 * report a problem, a region limit or success. A region limit, found from the IP address or by the
 * submission, clears the chosen country. An earlier level 2 check decides whether the user sees
 * the state card on top or a link straight to level 2.
 */
import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { Text, View } from 'react-native';
import { canCheckIdentity } from '@/account/kyc/canCheckIdentity';
import type { KycData } from '@/account/kyc/KycData';
import { KycState, kycStateOf } from '@/account/kyc/kycState';
import { countryName } from '@/account/regions/countryName';
import { ModuleScene } from '@/account/regions/getCountryList';
import { showRegionLimit } from '@/account/screens/identity/region/showRegionLimit';
import { USRegionLimitType } from '@/account/screens/identity/region/USRegionLimitType';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { useIpLocation } from '@/base/ip/ipLocation';
import { goBack, navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ForwardLink } from '@/component/button/ForwardLink';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { ChoiceField } from '@/component/form/ChoiceField';
import { FormError } from '@/component/form/FormError';
import { FormField } from '@/component/form/FormField';
import { Constants } from '@/platform/build/constants';
import { KYCProtocolView } from './KYCProtocolView';
import { KYCRulesCheckView } from './KYCRulesCheckView';
import { KycStateCardView } from './KycStateCardView';
import { isIdNumber, isName, type LevelOneInput, toLevelOneRequest } from './levelOneFields';
import { submitLevelOne } from './submitLevelOne';
import { useLevelTwo } from './useLevelTwo';

interface Props {
  kycData: KycData;
  /** Name of the page that offered level 2, for analytics. */
  kyc2From?: string;
  /** The user needs level 2, so this form alone isn't sufficient. */
  needsLevelTwo: boolean;
  /** New users may postpone this. */
  canSkip: boolean;
}

/**
 * `country` is missing on purpose: it is optional until the user picks one, and a region limit
 * sets it back to `undefined`.
 */
const emptyForm: LevelOneInput = { firstName: '', lastName: '', idNumber: '' };
/**
 * Passed to `useState` as a function, so the clock is read on the first render only and later
 * renders keep that time.
 */
const currentTime = () => Date.now();

/** Form for level 1 of the identity verification: country, name and id number. Level 2 requires documents. */
export const LevelOneForm = ({ kycData, kyc2From, needsLevelTwo, canSkip }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const navigation = useNavigation();
  // Analytics report how long the form was open.
  const [openedAt] = useState(currentTime);
  const [form, setForm] = useState(emptyForm);
  // Holds only the combined answer of the declarations. Clearing one box sets it back to false and
  // so disables the button.
  const [isAgreed, setAgreed] = useState(false);
  const [isSending, setSending] = useState(false);
  // The failure of the last submission, shown above the button. Wrong input in a field is reported
  // by the field itself.
  const [problem, setProblem] = useState<string>();
  const startLevelTwo = useLevelTwo(kycData, { kyc2From });
  // Merges into the current state rather than the rendered `form`, so a callback that was created
  // earlier, such as the one for the country page, doesn't undo fields typed since then.
  const updateForm = (changedFields: Partial<LevelOneInput>) =>
    setForm((current) => ({ ...current, ...changedFields }));

  // If the user returns from the notice to correct the country, it must be selected again.
  const showLimit = (kind: USRegionLimitType) =>
    showRegionLimit(kind, () => updateForm({ country: undefined }));
  // Undefined as long as the location isn't known, in which case the check below does nothing.
  const ipCountry = useIpLocation()?.country_code;
  /**
   * Refers users in the US to the US edition of the app, if its address is configured. "Dunra" is a sister edition, which never
   * does this.
   */
  const checkLocation = useEffectEvent((country?: string) => {
    // All three conditions must hold. An IP address in the US without a configured address for the
    // US edition shows no notice.
    if (country === 'US' && !Constants.isDunra && Constants.velkor_US_URL)
      showLimit(USRegionLimitType.kyc_level1_ip);
  });
  // Runs on opening and again when the IP country changes, typically once it has been loaded. As
  // an effect event, `checkLocation` sees the latest values without being a dependency, so typing
  // in the form doesn't bring the notice back.
  useEffect(() => checkLocation(ipCountry), [ipCountry]);

  const state = kycStateOf(kycData);
  // Derived on each render instead of stored, so it can't lag behind the fields. Without a request
  // the button is disabled, and `submit` returns early.
  const request = isAgreed ? toLevelOneRequest(form) : undefined;
  const submit = () => {
    // The button's `disabled` isn't enough: Enter in the id number field calls `submit` directly.
    // `isSending` stops a second request while the first is pending, since the button stays
    // enabled during that time.
    if (!request || isSending) return;
    setSending(true);
    // Removes the message of the previous attempt, which would otherwise stay visible while the
    // new one is running.
    setProblem(undefined);
    const submission = submitLevelOne(request, {
      openedAt,
      onRegionLimit: showLimit,
      onProblem: setProblem,
      // The user may have left the form before the answer arrives. Going back then would close
      // whichever page is open instead.
      onDone: () => {
        if (navigation.isFocused()) goBack();
      },
    });
    // Runs when the subscription ends, whether by success, failure or unsubscribing, so the form
    // can't stay locked after an error. If it has already ended, `add` runs the function at once;
    // that is why `setSending(true)` has to come before the call.
    submission.add(() => setSending(false));
  };
  // The country page gets the current choice to mark it, and hands the new one back through
  // `onChoose`. Leaving that page without choosing keeps the old country.
  const chooseCountry = () =>
    navigate('AreaCodePage', {
      moduleScene: ModuleScene.compliance,
      selectItem: form.country,
      onChoose: (country) => updateForm({ country }),
    });

  // The state card and the link to level 2 exclude each other: the card needs a state other than
  // `none`, the link needs `none`. `isAboveForm` keeps the card from offering a button to this
  // very form.
  return (
    <AccountFormPage
      title={st('account_secure_kyc_title')}
      right={
        canSkip && (
          <TouchableOpacity onPress={goBack} style={style.skip}>
            <Text numberOfLines={1} style={style.skipText}>
              {st('kyc_level_one_skip')}
            </Text>
          </TouchableOpacity>
        )
      }
      footer={
        <>
          <FormError text={problem} />
          <VButton
            type={VButtonType.primary}
            text={st('kyc_level_one_submit')}
            disabled={!request}
            onPress={submit}
          />
        </>
      }
    >
      {state !== KycState.none && <KycStateCardView kycData={kycData} kyc2From={kyc2From} isAboveForm />}
      <View style={style.intro}>
        <Text role="heading" style={style.title}>
          {st('kyc_level_one_title')}
        </Text>
        <Text style={style.tip}>{st(needsLevelTwo ? 'kyc_level_one_not_enough' : 'kyc_level_one_tip')}</Text>
      </View>
      <View style={style.fields}>
        <ChoiceField
          label={st('kyc_level_one_country')}
          value={form.country && countryName(form.country, st)}
          onPress={chooseCountry}
        />
        <FormField
          label={st('word_first_name')}
          value={form.firstName}
          onChange={(firstName) => updateForm({ firstName })}
          // Not shown while the field is empty.
          problem={isName(form.firstName) ? undefined : st('kyc_level_one_name_wrong')}
          maxLength={64}
          autoComplete="given-name"
          autoCapitalize="words"
          returnKeyType="next"
        />
        <FormField
          label={st('kyc_level_one_last_name')}
          value={form.lastName}
          onChange={(lastName) => updateForm({ lastName })}
          problem={isName(form.lastName) ? undefined : st('kyc_level_one_name_wrong')}
          maxLength={64}
          autoComplete="family-name"
          autoCapitalize="words"
          returnKeyType="next"
        />
        <FormField
          label={st('kyc_level_one_id_number')}
          value={form.idNumber}
          onChange={(idNumber) => updateForm({ idNumber })}
          problem={isIdNumber(form.idNumber) ? undefined : st('kyc_level_one_id_wrong')}
          maxLength={32}
          autoComplete="off"
          autoCapitalize="characters"
          autoCorrect={false}
          returnKeyType="done"
          onSubmitEditing={submit}
        />
      </View>
      <KYCRulesCheckView onCheck={setAgreed} />
      {/* After a first check, the card above shows whether it can be repeated. */}
      {state === KycState.none && canCheckIdentity() && (
        <ForwardLink text={st('kyc_level_one_to_two')} onPress={startLevelTwo} />
      )}
      <KYCProtocolView kycData={kycData} />
    </AccountFormPage>
  );
};

const styles = createStyles((t) => ({
  skip: { minHeight: 44, alignItems: 'flex-end', justifyContent: 'center', paddingEnd: 16 },
  skipText: { fontSize: 14, color: t.secondary },
  intro: { gap: 8 },
  title: { ...font.title, fontWeight: '600', color: t.accent },
  tip: { ...font.body, color: t.secondary },
  fields: { gap: 16 },
}));
