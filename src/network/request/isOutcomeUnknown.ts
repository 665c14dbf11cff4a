/**
 * Codes by which services reject a request, such as 50020299 for a balance that is too low. They are listed because the code or the
 * HTTP status of such a response looks like a server failure, after which the outcome would be unknown.
 */
const rejections = new Set<unknown>([
  50001300, 50020299, 50321498, -2010, -2011, -2020, -2022, -3002, -3004, -3006, -20002, -30002, -30003,
  -30004,
]);
/** Codes of seven or eight digits start with an HTTP status. 4xx means rejected, except for 408, a timeout. */
const isRejectionCode = (code: unknown) => rejections.has(code) || /^4(?!08)\d{6,7}$/.test(String(code));

/** Timeouts of a proxy: the service may still have processed the request. */
const proxyTimeouts = new Set([408, 499]);
/** Whether a request was rejected before anything was changed, by the service, its gateway or a firewall. */
export const isRejectedStatus = (status: number): boolean =>
  status >= 400 && status < 500 && !proxyTimeouts.has(status);

/** Whether the service may have processed a request although the response describes an error. `code`: error code in the response. */
export const isOutcomeUnknown = (
  { status, data }: { status: number; data: unknown },
  code: unknown,
): boolean => {
  if (isRejectedStatus(status)) return false;
  // Services respond with objects. Texts come from a proxy, which doesn't know the outcome.
  if (typeof data === 'string') return true;
  // The code of the service is more reliable than the HTTP status of its gateway.
  if (isRejectionCode(code)) return false;
  return status >= 500 || proxyTimeouts.has(status);
};
