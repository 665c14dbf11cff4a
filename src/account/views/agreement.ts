import { navigate } from '@/base/route/navigation';
import type { Translate } from '@/base/texts/translate';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { named } from '@/network/named';

/** The documents to which a new user agrees. */
export const RegisterTextBottomType = named('userAgreement', 'marginFacilityAgreement', 'privacyPolicy');
export type RegisterTextBottomType = keyof typeof RegisterTextBottomType;

/** The texts that hold the documents' addresses: a language can have documents of its own. */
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

/** Most documents lie on the exchange's web site, and are named by their path there. */
export const openAgreement = (st: Translate, type: RegisterTextBottomType) => {
  const address = st(REGISTER_TEXT_BOTTOM_URL_KEYS[type]);
  const url = address.startsWith('/') ? getHostConfig().webHost + address : address;
  navigate('webview', { url, title: st(agreementTitles[type]) });
};
