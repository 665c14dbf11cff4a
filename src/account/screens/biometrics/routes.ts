declare module '@/base/route/params' {
  interface RouteParams {
    BiometricsAuth:
      | {
          /** The page that needs the phone's confirmation; the user goes back to it once it is there. */
          fromPage?: string;
          /** Told once, as soon as this phone confirms for the account, or when the user leaves without. */
          onDismiss?: (hasBound: boolean) => void;
        }
      | undefined;
  }
}
