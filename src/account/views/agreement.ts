import { navigate } from '@/base/route/navigation';
import type { Translate } from '@/base/texts/translate';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { stringEnum } from '@/network/stringEnum';

/** Terms that new users accept. */
export const RegisterTextBottomType = stringEnum('userAgreement', 'marginFacilityAgreement', 'privacyPolicy');
export type RegisterTextBottomType = keyof typeof RegisterTextBottomType;

/** Texts that contain the documents' addresses, as languages can have their own documents. */
export const REGISTER_TEXT_BOTTOM_URL_KEYS = {
  userAgreement: 'sign_up_protocol_user_agreement_link',
  marginFacilityAgreement: 'sign_up_protocol_margin_facility_agreement_link',
  privacyPolicy: 'sign_up_protocol_privacy_policy_link',
} as const;

export const agreementTitles = {
  userAgreement: 'sign_up_protocol_user_agreement',
  marginFacilityAgreement: 'sign_up_protocol_margin_facility_agreement',
  privacyPolicy: 'sign_up_protocol_privacy_policy',
} as const;

/** Opens a document. Its address in the texts can be a path on the exchange's website. */
export const openAgreement = (st: Translate, type: RegisterTextBottomType) => {
  const address = st(REGISTER_TEXT_BOTTOM_URL_KEYS[type]);
  const url = address.startsWith('/') ? getHostConfig().webHost + address : address;
  navigate('webview', { url, title: st(agreementTitles[type]) });
};
