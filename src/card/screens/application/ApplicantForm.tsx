/*
 * Collects and checks the applicant's data as the first step of ordering a card, and sends nothing
 * itself. The type of card decides which sections and fields appear, and those same keys drive the
 * validation and the data that is passed on. Known data of the user fills the form at the start,
 * except for shared cards. Valid input goes to the second step as route parameters, together with
 * the photo, which is held outside the form's values. Going back after a change first asks for
 * confirmation.
 */
import { useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { useKycData } from '@/account/kyc/kycSlice';
import { getCountryList, ModuleScene } from '@/account/regions/getCountryList';
import { useAccountData } from '@/account/state/useAccountData';
import { goBack, navigate } from '@/base/route/navigation';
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
import { presentInDialog } from '@/component/alert/presenters';
import { alertWithChoices, showQuestion } from '@/component/alert/showQuestion';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import type { PickedPicture } from '@/component/picture/pickPictures';
import { useQuery } from '@/network/query/useQuery';
import { cardHolder } from '@/wallet/cardPurchase/cardService';
import { sectionsOf } from './applicantFields';
import { ApplicationPage } from './ApplicationPage';
import { IdentityPhotoField } from './IdentityPhotoField';
import { useScrollToFirstError } from './useScrollToFirstError';
import { WarningBox } from './WarningBox';

/** The user's own data for the form. Empty for cards with a shared balance, as their holder is someone else. */
const useKnownValues = (card_type: CardType): CardFieldValues => {
  const [email, phone] = useAccountData();
  const kycRegion = useKycData()?.kycRegion;
  const { firstname, lastname } = useQuery(cardHolder).data ?? {};
  // Must stay below the hooks above, since React needs the same hooks in the same order on every
  // render.
  if (kinds[card_type].balance === 'shared') return {};
  // `false` excludes Russia, whose addresses the form rejects.
  const kycCountry = getCountryList(ModuleScene.compliance, false).find(
    ({ codeAlpha3 }) => codeAlpha3 === kycRegion,
  );
  // A phone number that the form's pattern would refuse is left out, so the user starts with an
  // empty field. The region is found by its three-letter code, but the form gets the country's
  // `code`.
  return {
    cardholder_first_name: firstname,
    cardholder_surname: lastname,
    email,
    contact_number: REGEX.PHONE.test(phone) ? phone : undefined,
    region: kycCountry?.code,
  };
};

/** Asks for confirmation if the user goes back after entering something. */
const useLeaveQuestion = (hasInput: boolean) => {
  const st = useStr();
  // A ref, because `goBack` runs right after it is set and the interceptor has to see the new
  // value at once. State would change only with the next render, and the question would appear
  // again.
  const isLeavingAllowed = useRef(false);
  const leave = () => {
    isLeavingAllowed.current = true;
    goBack();
  };
  // `false` lets the user go, `true` keeps the page. The answer comes later, so the page is kept
  // first and `leave` goes back once the user has confirmed.
  useInterceptBack(() => {
    if (isLeavingAllowed.current || !hasInput) return false;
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
};

interface Props {
  card_type: CardType;
  /** Applicants from the user's country need no address for a Mastercard. */
  isSpecialMaster: boolean;
}

/** Form with the data of the applicant that the issuer of the card requires. */
export const ApplicantForm = ({ card_type, isSpecialMaster }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { issuer, fields, balance } = kinds[card_type];
  const sections = sectionsOf(card_type, isSpecialMaster);
  // Only fields on display are in here, so a hidden field can neither block the form nor reach the
  // applicant.
  const keys = sections.flatMap((section) => section.keys);
  const needsPicture = fields.includes('identify_uri');
  const [picture, setPicture] = useState<PickedPicture>();

  const form = useActionForm<CardFieldValues>({
    initialValues: useKnownValues(card_type),
    // The form doesn't know about the photo, so a missing one is added as an error by hand. When
    // none is needed, the spread of `false` adds nothing.
    validate: (values) => ({
      ...checkFields(tidyFields(values), keys, { st, issuer }),
      ...(needsPicture && !picture && { identify_uri: true }),
    }),
    onFinished: (values) => {
      // Tidied again, because validation worked on its own tidied copy and `values` still holds
      // what was typed.
      const tidiedValues = tidyFields(values);
      // An optional field that was left out becomes an empty string, so each key in `keys` has a
      // text.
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

  // Every change replaces `values` by a new object.
  const [initialValues] = useState(values);
  useLeaveQuestion(values !== initialValues || picture !== undefined);

  const { scroller, recordTop } = useScrollToFirstError(sections, errors);
  // Filtering avoids a stray space while one name is empty: with only the surname `Tides`, the
  // card shows `Tides`.
  const holder_name = [values.cardholder_first_name, values.cardholder_surname].filter(Boolean).join(' ');
  // The card is a preview with the name as it is typed and no number. Each section reports its
  // position through `recordTop` when it is laid out. The error at the photo disappears as soon as
  // a picture is chosen, without waiting for the next validation.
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

const styles = createStyles((t) => ({
  card: { alignItems: 'center' },
  section: { gap: 16 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
}));
