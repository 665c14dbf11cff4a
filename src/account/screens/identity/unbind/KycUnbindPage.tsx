/*
 * Collects one photo, sends it to the account service and then replaces the form with a
 * confirmation. `step` moves from `choose` through `sending` to `sent`, and a failed request takes
 * it back to `choose`. The photo is kept in a separate state, so it survives such a failure and
 * can be sent again without being picked anew. The route parameter decides whether the request and
 * the title concern the e-mail address or the phone number.
 */
import ImagePlus from 'lucide-react-native/icons/image-plus';
import MailCheck from 'lucide-react-native/icons/mail-check';
import { useState } from 'react';
import { Image, Text, View } from 'react-native';
import { AccountType } from '@/account/client/AccountType';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { centredTitle } from '@/account/views/centredTexts';
import { RoundIcon } from '@/account/views/RoundIcon';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { type Photo, pickPhoto } from '@/component/picture/pickPhoto';
import { showErrorToast, toast } from '@/component/toast/toast';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { SamplePhoto } from './SamplePhoto';

/** Asks support to remove the account's e-mail address or phone number. `photo`: data URL of a picture of the user. */
const requestUnbinding = (accountType: AccountType, photo: string) =>
  Network.post({
    url: `${getHostConfig().accountServiceHost}/user/kyc_unbind_apply`,
    data: { account_type: accountType, photo },
    authType: AuthType.Access,
    once: true,
  });

/**
 * Lets users who can't receive verification codes remove their e-mail address or phone number, by sending a photo of themselves
 * and their document.
 */
export default function KycUnbindPage() {
  // The page can be opened without any parameters, and destructuring undefined would throw.
  const { accountType } = useParams('KycUnbindPage') ?? {};
  // Whatever isn't the phone number type counts as e-mail, including a missing or unknown value,
  // so the request carries one of these two types.
  const type = accountType === AccountType.phoneNumber ? AccountType.phoneNumber : AccountType.email;
  const isPhone = type === AccountType.phoneNumber;
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const [photo, setPhoto] = useState<Photo>();
  const [step, setStep] = useState<'choose' | 'sending' | 'sent'>('choose');

  const choose = async () => {
    try {
      // Picking can end without a photo. The earlier choice then stays in place.
      const pickedPhoto = await pickPhoto();
      if (pickedPhoto) setPhoto(pickedPhoto);
    } catch (error) {
      showErrorToast(error);
    }
  };
  const send = () => {
    // The button is disabled without a photo, but the check also narrows the type for `photo.data`
    // below.
    if (!photo) return;
    // Comes before the request, so that the button shows its progress and the picker is disabled
    // while the photo is on its way. The preview therefore can't be swapped for a photo other than
    // the one being sent.
    setStep('sending');
    requestUnbinding(type, photo.data).subscribe({
      next: () => setStep('sent'),
      error: (error: unknown) => {
        // Ends the progress display and enables the picker again. `photo` isn't touched, so the
        // user can press the button once more.
        setStep('choose');
        showErrorToast(error);
      },
    });
  };

  const title = st(isPhone ? 'kyc_unbind_phone' : 'kyc_unbind_email');
  // This early return must stay below all hooks, as React needs them to run in the same order on
  // each render.
  if (step === 'sent')
    return (
      <AccountFormPage
        title={title}
        footer={<VButton type={VButtonType.primary} text={st('word_done')} onPress={goBack} />}
      >
        <View style={style.sent}>
          <RoundIcon icon={MailCheck} />
          <Text role="heading" style={style.title}>
            {st('kyc_unbind_sent_title')}
          </Text>
          <Text role="status" style={[style.text, style.centered]}>
            {st('kyc_unbind_sent_text')}
          </Text>
        </View>
      </AccountFormPage>
    );
  return (
    <AccountFormPage
      title={title}
      footer={
        <VButton
          type={VButtonType.primary}
          text={st('kyc_unbind_send')}
          disabled={!photo}
          loading={step === 'sending'}
          onPress={send}
        />
      }
    >
      <SamplePhoto />
      <Text style={style.text}>{st('kyc_unbind_rules')}</Text>
      <TouchableOpacity
        aria-label={st(photo ? 'kyc_unbind_choose_other' : 'kyc_unbind_choose')}
        disabled={step === 'sending'}
        onPress={() => void choose()}
        style={style.upload}
      >
        {photo ? (
          <Image
            source={{ uri: photo.data }}
            resizeMode="contain"
            onError={() => {
              // A picture that can't be displayed is dropped as if none had been chosen: the send
              // button is disabled again and the icon takes the place of the preview.
              setPhoto(undefined);
              toast(st('pick_image_failed'));
            }}
            style={style.preview}
          />
        ) : (
          <ImagePlus size={24} color={theme.secondary} />
        )}
        <Text style={style.uploadText}>{st(photo ? 'kyc_unbind_choose_other' : 'kyc_unbind_choose')}</Text>
      </TouchableOpacity>
    </AccountFormPage>
  );
}

/**
 * `minHeight` matters only while the icon is shown. With a preview, the box grows past it: 200 for
 * the picture, 32 for the padding and 8 for the gap make 240, before the text and border.
 */
const styles = createStyles((t) => ({
  text: { ...font.body, color: t.secondary },
  centered: { textAlign: 'center' },
  upload: {
    minHeight: 112,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    padding: 16,
    borderRadius: corner.card,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: t.secondarySub,
  },
  uploadText: { ...font.body, fontWeight: '600', color: t.accent },
  preview: { width: '100%', height: 200 },
  sent: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12 },
  title: centredTitle(t),
}));
