declare module '@/base/route/params' {
  interface RouteParams {
    BiometricsAuth:
      | {
          /** The page to return to after binding. */
          fromPage?: string;
          /** Called once, when the device is bound or the user leaves. */
          onDismiss?: (hasBound: boolean) => void;
        }
      | undefined;
  }
}
