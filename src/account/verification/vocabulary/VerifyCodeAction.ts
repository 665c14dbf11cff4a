import { stringEnum } from '@/network/stringEnum';

/** Actions that require verification, as named by the servers. */
export const VerifyCodeAction = {
  accountBind: 'account_bind',
  forgetPassword: 'forget_password',
  ...stringEnum(
    'login',
    'register',
    'account_unbind',
    'bind_otp',
    'reset_otp',
    'close_user',
    // Removes a phone number or e-mail address that the user has lost.
    'reset_security_account',
    'kyc',
    'withdraw',
    'create_order',
    // Sends a red packet.
    'gift_box_send',
    'bind_biometric_keys',
    'unbind_biometric_key',
    'passkey_registration',
    'passkey_unbind',
    'set_anti_phishing_code',
    // "trelm" is the on-chain wallet.
    'trelm_transfer',
    'trelm_approve',
    'trelm_swap',
    'query_pay_card',
    'update_pay_card_status',
    // Orders a card for a family member.
    'issue_visa_ff_card',
    // Adds a card to the phone's wallet.
    'visa_card_bind_pay',
    'visa_card_set_pin',
    'visa_card_transfer_in',
    'visa_card_set_auto_transfer_in',
    'visa_card_change_2fa_type',
    'visa_card_view_rewards',
    'master_card_transfer_in',
    'master_card_set_auto_transfer_in',
  ),
} as const;
export type VerifyCodeAction = (typeof VerifyCodeAction)[keyof typeof VerifyCodeAction];
