/** What the scanner page is opened for. */
export const QRScannerType = { login: 'login', withdraw: 'withdraw' } as const;
/**
 * Derived from the object's values, so it is 'login' | 'withdraw'.
 */
export type QRScannerType = (typeof QRScannerType)[keyof typeof QRScannerType];

interface QRScannerParams {
  title: string;
  from: QRScannerType;
  onResult: (text: string) => void;
}

/**
 * Merges the route's parameters into `RouteParams`, for type checking only.
 */
declare module '@/base/route/params' {
  interface RouteParams {
    RQScanner: QRScannerParams;
  }
}
