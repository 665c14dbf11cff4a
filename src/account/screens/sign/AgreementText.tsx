/*
 * Renders the sentence about agreements at sign-up, with a link in it for each document. The
 * translated sentence gets a placeholder per document, and `TextWithLinks` receives the links
 * under the same names. A tap opens the document in the app's web view.
 */
import { navigate } from '@/app/base/route/navigation';
import { useStr } from '@/app/base/texts/translate';
import { createStyles, useStyle } from '@/app/base/theme/styles';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { REGISTER_TEXT_BOTTOM_URL_KEYS, RegisterTextBottomType } from './agreement';
import { linkPlace, TextWithLinks } from './TextWithLinks';

/** Most documents lie on the exchange's web site, and are named by their path there. */
const addressOf = (text: string) => (text.startsWith('/') ? getHostConfig().webHost + text : text);

/** What a new user agrees to, with the way to each document. */
export const AgreementText = () => {
  const st = useStr();
  const style = useStyle(styles);
  // The `Record` type makes the compiler demand a title for each document type. A title serves as
  // both the link's text and the web view's heading.
  const titles: Record<RegisterTextBottomType, string> = {
    userAgreement: st('sign_up_protocol_user_agreement'),
    marginFacilityAgreement: st('sign_up_protocol_margin_facility_agreement'),
    privacyPolicy: st('sign_up_protocol_privacy_policy'),
  };
  const linkTo = (type: RegisterTextBottomType) => ({
    text: titles[type],
    // The address is itself a translated text, so it can differ by language. It is resolved on the
    // tap: "/x" becomes the web host followed by "/x", and a full address stays as it is.
    onPress: () =>
      navigate('webview', {
        url: addressOf(st(REGISTER_TEXT_BOTTOM_URL_KEYS[type])),
        title: titles[type],
      }),
  });
  const { userAgreement, marginFacilityAgreement, privacyPolicy } = RegisterTextBottomType;
  // Placeholders rather than joined pieces let each translation put the links where its grammar
  // needs them. A name must occur in both `text` and `links`.
  return (
    <TextWithLinks
      text={st('sign_up_protocol', {
        userAgreement: linkPlace(userAgreement),
        marginFacilityAgreement: linkPlace(marginFacilityAgreement),
        privacyPolicy: linkPlace(privacyPolicy),
      })}
      links={{
        userAgreement: linkTo(userAgreement),
        marginFacilityAgreement: linkTo(marginFacilityAgreement),
        privacyPolicy: linkTo(privacyPolicy),
      }}
      style={style.text}
      linkStyle={style.link}
    />
  );
};

const styles = createStyles((t) => ({
  text: { fontSize: 12, lineHeight: 18, textAlign: 'center', color: t.c_6E727D_9AA0AA },
  link: { color: t.c_292C33_FFFFFF, textDecorationLine: 'underline' },
}));
