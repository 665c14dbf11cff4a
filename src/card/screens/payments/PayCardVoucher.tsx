/*
 * Lets the user edit the receipt photos and the note of a payment and save them together.
 * `PayCardVoucher` loads the payment and keeps a snapshot of it, and `Editor` works on that
 * snapshot through `useVoucher`. A new form key leads to a new snapshot and a new editor. After
 * saving, the editor first switches off its leave confirmation and then goes back in an effect.
 */
import Camera from 'lucide-react-native/icons/camera';
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { toIssuer } from '@/card/issuers';
import type { CardPayment } from '@/card/paymentTerms';
import { useBusy, useFormKey } from '@/change/busy';
import { useConfirmLeave } from '@/community/views/useConfirmLeave';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { TextArea } from '@/component/form/TextArea';
import { FormScroll } from '@/component/page/FormScroll';
import { PageFooter } from '@/component/page/PageFooter';
import { PageHeader } from '@/component/page/PageHeader';
import { PaymentIcon } from './PaymentIcon';
import { PaymentLoadingOrMissing } from './PaymentLoadingOrMissing';
import { useCardPayment } from './useCardPayment';
import { useTranslateAmount as usePaymentAmounts } from './useTranslateAmount';
import { MAX_UPLOAD_COUNT, useVoucher } from './useVoucher';
import { VoucherPhoto } from './VoucherPhoto';

const Editor = ({ payment }: { payment: CardPayment }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // The amount without fees is the one on the receipt.
  const isWithoutFees = true;
  const { displayCryptoAmount } = usePaymentAmounts(payment, isWithoutFees);
  const voucher = useVoucher(payment);
  // Has the same form as the key for `useFormKey` in `PayCardVoucher`. If just one of them were
  // changed, the button and the form would follow different changes.
  const isBusy = useBusy(`card/payment/${payment.id}`);
  // `remainingCount` decides how the row of photos ends. At 2, the add button takes one place and
  // an empty slot the other; at 1 there is just the button, and at 0 neither. `Math.max` then
  // keeps the number of slots at 0 instead of −1.
  const { images, remainingCount, isUploading, isChanged } = voucher;
  // Takes the result of `save`: with false the page stays open and the button can be pressed
  // again, with true the confirmation is switched off and the effect below goes back.
  const [isSaved, setSaved] = useState(false);
  useConfirmLeave(isChanged && !isSaved, {
    title: st('card_receipts_leave'),
    stay: st('card_receipts_leave_not'),
  });
  // In an effect, so that it doesn't close another page if the user has already left this one.
  useEffect(() => {
    // By now a render has passed `isSaved` to `useConfirmLeave`. That hook is also called before
    // this effect, and React runs the effects of a component in their order, so the question about
    // unsaved changes is off before the page closes. Going back directly after `save` could still
    // raise it.
    if (isSaved) goBack();
  }, [isSaved]);
  // Photos are keyed by their id and not by their position. If the first of three is removed, the
  // other two stay mounted and just change their `number` from 2 and 3 to 1 and 2.
  return (
    <>
      <FormScroll contentContainerStyle={style.content}>
        <View style={style.payment}>
          <PaymentIcon payment={payment} size={40} />
          <Text numberOfLines={2} style={style.merchant}>
            {payment.merchant_name}
          </Text>
          <Text style={style.amount}>{displayCryptoAmount}</Text>
        </View>
        <View style={style.section}>
          <Text style={style.title}>{st('card_receipts_photos', { count: MAX_UPLOAD_COUNT })}</Text>
          <View style={style.photos}>
            {images.map((image, index) => (
              <VoucherPhoto
                key={image.id}
                image={image}
                number={index + 1}
                onRemove={() => voucher.remove(image.id)}
                onRetry={() => voucher.downloadImage(image)}
              />
            ))}
            {remainingCount > 0 && (
              <TouchableOpacity onPress={voucher.add} style={style.add}>
                <Camera size={24} strokeWidth={1.75} color={accent} />
                <Text style={style.addText}>{st('card_receipts_add_photo')}</Text>
              </TouchableOpacity>
            )}
            {/* Fills the row, so that photos keep their size. */}
            {Array.from({ length: Math.max(0, remainingCount - 1) }, (_, index) => (
              <View key={index} style={style.emptySlot} />
            ))}
          </View>
        </View>
        <View style={style.section}>
          <Text style={style.title}>{st('word_note')}</Text>
          <TextArea
            label={st('word_note')}
            placeholder={st('card_receipts_note_hint')}
            maxLength={200}
            value={voucher.remark}
            onChange={voucher.setRemark}
          />
        </View>
      </FormScroll>
      <PageFooter>
        <PrimaryButton
          title={st(isUploading ? 'card_receipts_uploading' : 'card_receipts_save')}
          isDisabled={isBusy || isUploading || !isChanged}
          onPress={() => void voucher.save().then(setSaved)}
        />
      </PageFooter>
    </>
  );
};

/** Receipts of a payment, for reimbursement. Saving replaces all of them, so the current ones are loaded first. */
export default function PayCardVoucher() {
  const st = useStr();
  const { issuer, id } = useParams('PayCardVoucher') ?? {};
  // Unlike the details page, this one passes no `record`: the form has to start with the receipts
  // as loaded, since saving replaces them all.
  const { payment, ...query } = useCardPayment(toIssuer(issuer), id);
  // Changes if saving is rejected because another device has changed the receipts meanwhile.
  const formKey = useFormKey(`card/payment/${id}`);
  // The form keeps the payment as it was first loaded, so that later updates don't replace the user's input. With a new `formKey`,
  // it opens again with the latest receipts.
  const [initial, setInitial] = useState<{ payment: CardPayment; formKey: number }>();
  // Sets state during rendering, which React permits for a component's own state as long as a
  // condition ends the repetition: afterwards both form keys are equal. At first `initial` is
  // undefined, so the keys differ and the first loaded payment is taken. If the key changes from 1
  // to 2, the old editor stays until a payment is there without loading or error, and is then
  // replaced through its `key`.
  if (initial?.formKey !== formKey && payment && !query.isLoading && !query.error)
    setInitial({ payment, formKey });
  // `useStyle` is a hook called within the JSX, so no return may be placed before this one, or the
  // order of hooks would change between renders.
  return (
    <View style={useStyle(styles).page}>
      <PageHeader title={st('card_receipts')} />
      {initial ? (
        <Editor key={initial.formKey} payment={initial.payment} />
      ) : (
        <PaymentLoadingOrMissing {...query} />
      )}
    </View>
  );
}

/**
 * `add` and `emptySlot` both have `flex: 1` and so take equal shares of the row. `aspectRatio`
 * makes the button as high as it is wide; the slots just take up width.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { gap: 24, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  payment: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  merchant: { flex: 1, ...font.body, fontWeight: '600', color: t.accent },
  amount: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  section: { gap: 8 },
  title: { ...font.body, color: t.accentSub },
  photos: { flexDirection: 'row', gap: 12 },
  add: {
    flex: 1,
    aspectRatio: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    padding: 4,
    borderRadius: corner.card,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: t.secondarySub,
  },
  addText: { ...font.label, textAlign: 'center', color: t.accent },
  emptySlot: { flex: 1 },
}));
