/*
 * Shows the applicant's data from step one for a final check, and orders the card on confirmation.
 * The data arrives as route parameters; without it, the page offers only the way back to step one.
 * Review turns the applicant into rows, and its `send` first uploads the picture, if there is one,
 * because the order carries the key of the upload. A failure stays on the page with a message
 * above the button, while an order that may have succeeded leaves the form for the card.
 */
import dayjs from 'dayjs';
import { useRef, useState } from 'react';
import { Image, Text, View } from 'react-native';
import { firstValueFrom } from 'rxjs';
import { countryName } from '@/account/regions/countryName';
import { findCountry } from '@/account/regions/getCountryList';
import { currentForm } from '@/base/route/currentForm';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Applicant } from '@/card/cardChoices';
import { changeCard } from '@/card/changeCard';
import { usePhoneAreaCode } from '@/card/form/usePhoneAreaCode';
import type { CardFieldKey } from '@/card/form/validators';
import type { CardType } from '@/card/terms';
import { CardFace } from '@/card/views/CardFace';
import { cardFieldLabels } from '@/card/views/form/CardFields';
import { VipTheme } from '@/card/views/gold/VipTheme';
import { usePayCardSize } from '@/card/views/usePayCardSize';
import { mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormError } from '@/component/form/FormError';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import type { PickedPicture } from '@/component/picture/pickPictures';
import { PictureViewer } from '@/component/picture/PictureViewer';
import { ParamsList } from '@/component/row/ParamsList';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { ApplicationPage } from './ApplicationPage';
import { cardRoute, cardTabRoute } from './cardRoute';
import { createCardError } from './createCardError';
import { toOfferedCardType } from './offers';

/**
 * Fields to review, in the displayed order. Those without a value are left out, as each card type asks for other fields. The
 * `share_…` fields belong to shared cards: the user who gets the card, and a note next to its name.
 */
const fieldOrder: readonly CardFieldKey[] = [
  'cardholder_first_name',
  'cardholder_surname',
  'contact_number',
  'email',
  'birth_date',
  'region',
  'city',
  'street',
  'house_number',
  'post_code',
  'share_user_id',
  'share_card_tips',
];

const IdentityPreview = ({ picture }: { picture: PickedPicture }) => {
  const st = useStr();
  const style = useStyle(styles);
  // The viewer stays mounted and is only switched by this flag.
  const [isOpen, setOpen] = useState(false);
  // Serves as the heading and as the label of the viewer. The small image itself is hidden from
  // screen readers, as the button around it has its own label.
  const name = st('card_apply_identity_picture');
  return (
    <View style={style.section}>
      <Text role="heading" style={style.title}>
        {name}
      </Text>
      <TouchableOpacity
        role="button"
        aria-label={st('card_apply_picture_open')}
        onPress={() => setOpen(true)}
      >
        <Image source={{ uri: picture.path }} accessible={false} style={style.picture} />
      </TouchableOpacity>
      <PictureViewer uri={picture.path} label={name} isOpen={isOpen} onClose={() => setOpen(false)} />
    </View>
  );
};

/** Uploads the picture encrypted, so that only the user and the issuer can read it. */
const uploadIdentity = async (identity: PickedPicture) => {
  // Imported on demand, so the upload code is loaded only for applications with a picture.
  const { uploadEncryptFile } = await import('@/card/documents/uploadEncryptFile');
  // Turns the observable into a promise of its first value. It rejects if the upload fails or ends
  // without a value, which `send` catches and shows.
  const { file_key } = await firstValueFrom(uploadEncryptFile(identity));
  return file_key;
};

interface Application {
  card_type: CardType;
  applicant: Applicant;
  /** The user's identity document. Only some card types need it. */
  picture?: PickedPicture;
}

/**
 * Separate from the page because its hooks need an applicant, for example to split the phone
 * number, and hooks can't be called conditionally.
 */
const Review = ({ card_type, applicant, picture }: Application) => {
  const st = useStr();
  const style = useStyle(styles);
  const { year_day } = useDateFormatter();
  const { card_width: width } = usePayCardSize();
  const phone = usePhoneAreaCode(applicant.contact_number);
  const [isSending, setSending] = useState(false);
  const [failure, setFailure] = useState<string>();
  /** Key of the uploaded picture, so that a retry doesn't upload it again. */
  const uploadedKey = useRef<string>(undefined);

  const displayText = (key: CardFieldKey) => {
    const value = applicant[key];
    // An undefined value makes ParamsList drop the row, because of `omitEmpty`.
    if (!value) return undefined;
    // Joins only the parts that exist: with "+00" and "123" the row reads "+00 123", and without
    // an area code just "123", with no leading space.
    if (key === 'contact_number')
      return [phone.symbolAreaCode, phone.remainingNumber].filter(Boolean).join(' ');
    // The formatter is given a timestamp in milliseconds, so the stored date is parsed first.
    if (key === 'birth_date') return year_day(dayjs(value).valueOf());
    // False for every field but the region, so the others fall through to their plain value. A
    // region that findCountry doesn't know is shown as it was stored.
    const country = key === 'region' && findCountry(value);
    return country ? countryName(country, st) : value;
  };

  // The form is looked up before the first await, while the user is still on it, and is used only
  // after the order has been answered.
  const send = async () => {
    // Leaving the form also removes step one from the history.
    const form = currentForm('PayCardCreateStepOne');
    setSending(true);
    // Removes the message of the previous attempt, so that it doesn't stand next to the spinner.
    setFailure(undefined);
    try {
      // Must finish before the order is sent. If the upload throws, the ref stays empty and the
      // next press uploads again; if only the order fails, the next press reuses the key. A ref
      // fits because the new value can be read on the very next line, without waiting for a
      // render.
      if (picture) uploadedKey.current ??= await uploadIdentity(picture);
      const identify_uri = uploadedKey.current;
      // Spreading undefined adds nothing, so without a picture the order has no `identify_uri`
      // property at all, rather than an undefined one.
      const choice = { card_type, applicant: { ...applicant, ...(identify_uri && { identify_uri }) } };
      const orderOutcome = await changeCard('order', choice, {
        onOutcome: (outcome) => {
          // A rejection can be corrected and retried here, so it goes to the footer. Other
          // outcomes go to reportOutcome instead.
          if (outcome.status === 'rejected') setFailure(createCardError(st, outcome.error));
          else reportOutcome(st('card_done_order'))(outcome);
        },
      });
      // Also true for some orders that weren't confirmed. Staying would leave the confirm button
      // in reach, and another press would send the order again. After a rejection, the user
      // remains on this page.
      if (mayHaveSucceeded(orderOutcome))
        form.leaveFor(
          'main',
          // If the response was lost, the id of the new card is unknown.
          orderOutcome.status === 'accepted'
            ? cardRoute(orderOutcome.reply.card_id)
            : cardTabRoute(card_type),
        );
    } catch (error) {
      // Reached when something throws, such as the upload. A rejected order is handled in
      // `onOutcome` above.
      setFailure(createCardError(st, error));
    } finally {
      // Runs after success, rejection and exceptions alike; otherwise the button would keep
      // loading and a retry would be impossible.
      setSending(false);
    }
  };

  // Printed on the card preview, which has an empty number because the card doesn't exist yet.
  const holder_name = `${applicant.cardholder_first_name} ${applicant.cardholder_surname}`;
  return (
    <ApplicationPage
      step={2}
      footer={
        <>
          <FormError text={failure} />
          <VButton
            type={VButtonType.primary}
            text={st('card_apply_confirm')}
            loading={isSending}
            onPress={() => void send()}
          />
        </>
      }
    >
      <View style={style.card}>
        <CardFace
          card={{ card_type, status: 'ACTIVE', card_info: { card_number: '', holder_name } }}
          width={width}
        />
      </View>
      <View style={style.section}>
        <Text style={style.text}>{st('card_apply_check')}</Text>
        <View style={style.box}>
          <ParamsList
            omitEmpty
            data={fieldOrder.map((key) => ({ title: st(cardFieldLabels[key]), value: displayText(key) }))}
          />
        </View>
      </View>
      {picture && <IdentityPreview picture={picture} />}
    </ApplicationPage>
  );
};

/** Lets the user check the application before it is sent. */
export default function PayCardCreateStepTwo() {
  const st = useStr();
  // The fallback to an empty object keeps the destructuring from throwing when the page has no
  // parameters.
  const { card_type: param, applicant, picture } = useParams('PayCardCreateStepTwo') ?? {};
  // Determined even without an applicant, as the theme and the button back to step one need it.
  const card_type = toOfferedCardType(param);
  return (
    <VipTheme isOn={card_type === 'VIP'}>
      {applicant ? (
        <Review card_type={card_type} applicant={applicant} picture={picture} />
      ) : (
        // In browsers, the page can be opened by its address without the entered data.
        <ApplicationPage step={2}>
          <EmptyComponent
            text={st('card_apply_missing')}
            buttonText={st('card_apply_again')}
            onPress={() => navigate('PayCardCreateStepOne', { card_type })}
            style={{ paddingTop: 64 }}
          />
        </ApplicationPage>
      )}
    </VipTheme>
  );
}

const styles = createStyles((t) => ({
  card: { alignItems: 'center' },
  section: { gap: 12 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.accent },
  box: {
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderWidth: 1,
    borderRadius: corner.card,
    borderColor: t.divider,
    backgroundColor: t.bgInfo,
  },
  picture: {
    width: '100%',
    height: 150,
    borderWidth: 1,
    borderRadius: corner.card,
    borderColor: t.divider,
    backgroundColor: t.bgSub,
  },
}));
