declare module '@/base/route/params' {
  interface RouteParams {
    BiometricsAuth:
      | {
          /** The page that needs the phone's confirmation; the user goes back to it once it is there. */
          fromPage?: string;
          /** Told once the user leaves: true when they would not, so that they are not asked again at once. */
          onDismiss?: (isDeclined: boolean) => void;
        }
      | undefined;
  }
}
