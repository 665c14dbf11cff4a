/** The account service's paths for what is done with the signed-in account. */
export const accountPaths = {
  refreshToken: 'account/refresh_token',
  userInfo: 'account/user_info',
  signedDevices: 'account/signed_devices',
  revokeSignedDevice: 'account/revoke_signed_device',
  boundBiometrics: 'account/bound_biometric_keys',
  /** Binds, unbinds and closes: the request's action tells which. */
  changeAccount: 'account/account_bind',
  bindOTPV2: 'otp/bind_v2',
  bindOTPV3: 'otp/bind_v3',
  forgetPassword: 'account/forget_password_v2',
  resetSecurityAccount: 'account/reset_security_account',
  verifyAccount: 'third_account/verify_v2',
  bindBiometricsAuth: 'account/bind_biometric_keys',
  bindPasskey: 'account/bind_passkey',
  removePasskey: 'account/unbind_passkey',
  setAntiPhishingCode: 'account/set_anti_phishing_code',
} as const;
