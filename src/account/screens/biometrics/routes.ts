declare module '@/base/route/params' {
  interface RouteParams {
    BiometricsAuth:
      | {
          /** The page that needs the phone's confirmation; the user goes back to it once it is there. */
          fromPage?: string;
          /** Told once the user leaves: whether this phone confirms for the account now. */
          onDismiss?: (hasBound: boolean) => void;
        }
      | undefined;
  }
}
