import { useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { useKycData } from '@/account/kyc/kycSlice';
import { useCurrentKycData } from '@/account/kyc/useCurrentKycData';
import { getCountryList, ModuleScene } from '@/account/regions/getCountryList';
import { useIsLogin } from '@/account/state/accountHooks';
import { useAccountData } from '@/account/state/useAccountData';
import { goBack, navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { REGEX } from '@/card/form/patterns';
import { useActionForm } from '@/card/form/useActionForm';
import { useInterceptBack } from '@/card/form/useInterceptBack';
import { type CardFieldKey, type CardFieldValues, checkFields, tidyFields } from '@/card/form/validators';
import { kinds } from '@/card/kinds';
import type { CardType } from '@/card/terms';
import { CardFace } from '@/card/views/CardFace';
import { CardFields } from '@/card/views/form/CardFields';
import { VipTheme } from '@/card/views/gold/VipTheme';
import { presentInDialog } from '@/component/alert/presenters';
import { alertWithChoices, showQuestion } from '@/component/alert/showQuestion';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import type { PickedPicture } from '@/component/picture/pickPictures';
import { useQuery } from '@/network/query/useQuery';
import { cardHolder } from '@/wallet/cardPurchase/cardService';
import { sectionsOf } from './applicantFields';
import { ApplicationPage } from './ApplicationPage';
import { IdentityPhotoField } from './IdentityPhotoField';
import { useIgnoreRisk as useIssuingRules } from './issuingRules';
import { toOfferedCardType } from './offers';
import { useScrollToFirstError } from './useScrollToFirstError';
import { WarningBox } from './WarningBox';

/** The user's own data for the form. Empty for cards with a shared balance, as their holder is someone else. */
const useKnownValues = (card_type: CardType): CardFieldValues => {
  const [email, phone] = useAccountData();
  const kycRegion = useKycData()?.kycRegion;
  const { firstname, lastname } = useQuery(cardHolder).data ?? {};
  if (kinds[card_type].balance === 'shared') return {};
  // `false` excludes Russia, whose addresses the form rejects.
  const kycCountry = getCountryList(ModuleScene.compliance, false).find(
    ({ codeAlpha3 }) => codeAlpha3 === kycRegion,
  );
  return {
    cardholder_first_name: firstname,
    cardholder_surname: lastname,
    email,
    contact_number: REGEX.PHONE.test(phone) ? phone : undefined,
    region: kycCountry?.code,
  };
};

interface FormProps {
  card_type: CardType;
  /** Applicants from the user's country need no address for a Mastercard. */
  isSpecialMaster: boolean;
}

const Form = ({ card_type, isSpecialMaster }: FormProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { issuer, fields, balance } = kinds[card_type];
  const sections = sectionsOf(card_type, isSpecialMaster);
  const keys = sections.flatMap((section) => section.keys);
  const needsPicture = fields.includes('identify_uri');
  const [picture, setPicture] = useState<PickedPicture>();

  const form = useActionForm<CardFieldValues>({
    initialValues: useKnownValues(card_type),
    validate: (values) => ({
      ...checkFields(tidyFields(values), keys, { st, issuer }),
      ...(needsPicture && !picture && { identify_uri: true }),
    }),
    onFinished: (values) => {
      const tidiedValues = tidyFields(values);
      const text = (key: CardFieldKey) => tidiedValues[key] ?? '';
      navigate('PayCardCreateStepTwo', {
        card_type,
        applicant: {
          ...Object.fromEntries(keys.map((key) => [key, text(key)])),
          // Included in `keys`. Repeated for the compiler, as every applicant needs them.
          cardholder_first_name: text('cardholder_first_name'),
          cardholder_surname: text('cardholder_surname'),
          contact_number: text('contact_number'),
          email: text('email'),
        },
        picture,
      });
    },
  });
  const { values, errors } = form;

  const [initialInput] = useState(values);
  const isLeavingAllowed = useRef(false);
  const leave = () => {
    isLeavingAllowed.current = true;
    goBack();
  };
  useInterceptBack(() => {
    // Every change replaces `values` by a new object.
    if (isLeavingAllowed.current || (values === initialInput && !picture)) return false;
    const content = st('card_apply_leave_text');
    const choices = [
      { name: st('card_apply_leave'), answer: true },
      { name: st('card_apply_stay'), answer: false },
    ];
    showQuestion(
      presentInDialog,
      alertWithChoices({ title: st('card_apply_leave_title'), content }, choices),
    ).subscribe((isLeaving) => isLeaving && leave());
    return true;
  });

  const { scroller, recordTop } = useScrollToFirstError(sections, errors);
  const holder_name = [values.cardholder_first_name, values.cardholder_surname].filter(Boolean).join(' ');
  return (
    <ApplicationPage
      step={1}
      scroller={scroller}
      footer={
        <PrimaryButton
          title={st('card_apply_next')}
          isDisabled={form.isPending}
          onPress={() => void form.submit()}
        />
      }
    >
      <View style={style.card}>
        <CardFace
          card={{ card_type, status: 'ACTIVE', card_info: { card_number: '', holder_name } }}
          width={232}
        />
      </View>
      <WarningBox title={st(balance === 'shared' ? 'card_apply_holder_title' : 'card_apply_match_title')}>
        {st('card_apply_match')}
      </WarningBox>
      {sections.map((section) => (
        <View
          key={section.title}
          onLayout={({ nativeEvent }) => recordTop(section, nativeEvent.layout.y)}
          style={style.section}
        >
          <Text role="heading" style={style.title}>
            {st(section.title)}
          </Text>
          <CardFields form={form} keys={section.keys} issuer={issuer} />
          {/* A family card is for another user. Their section also has a photo of their identity document. */}
          {needsPicture && section.keys.includes('share_user_id') && (
            <IdentityPhotoField
              picture={picture}
              onChange={setPicture}
              error={'identify_uri' in errors && !picture ? st('pick_image_from') : undefined}
            />
          )}
        </View>
      ))}
    </ApplicationPage>
  );
};

/** Form with the data that the issuer requires. Loads the user's country first, as the required data depends on it. */
export default function PayCardCreateStepOne() {
  const card_type = toOfferedCardType(useParams('PayCardCreateStepOne')?.card_type);
  const { issuer } = kinds[card_type];
  const { kycData, ...kycLoadingState } = useCurrentKycData('payCardForm');
  // Rules for ordering the issuer's cards.
  const {
    config: rules,
    isLoading: areRulesLoading,
    isSpecialMaster,
    refetch: reloadRules,
  } = useIssuingRules(kycData?.kycRegion, issuer);
  // If the name can't be loaded, the user enters it.
  const isNameLoading = useQuery({ ...cardHolder, enabled: useIsLogin() }).isLoading;
  const getLoadingState = () => {
    if (!kycData) return kycLoadingState;
    // If the rules have loaded, the name is still loading.
    return { isLoading: areRulesLoading || Boolean(rules), onRetry: reloadRules };
  };
  return (
    <VipTheme isOn={card_type === 'VIP'}>
      {rules && kycData && !isNameLoading ? (
        <Form key={card_type} card_type={card_type} isSpecialMaster={isSpecialMaster} />
      ) : (
        <ApplicationPage step={1}>
          <PageLoadingOrError {...getLoadingState()} />
        </ApplicationPage>
      )}
    </VipTheme>
  );
}

const styles = createStyles((t) => ({
  card: { alignItems: 'center' },
  section: { gap: 16 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
}));
