declare module '@/base/route/params' {
  interface RouteParams {
    /** Page that binds this device's key to the account, so that the user can confirm actions with it. */
    BiometricsAuth:
      | {
          /** Name of the previous page, if it needs the key: the user returns there after binding. */
          fromPage?: string;
          /** Called once, when the device is bound or the user leaves. */
          onDismiss?: (hasBound: boolean) => void;
        }
      | undefined;
  }
}
