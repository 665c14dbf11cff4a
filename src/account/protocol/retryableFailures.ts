const codes = new Set([
  '-4209',
  '-4210',
  '-5203',
  '-109903',
  '-4212',
  '-102000',
  '-100501',
  '-100508',
  '-100511',
  '-101012',
  '-101033',
  '-100011',
  '-101601',
]);

/** Whether the user may answer a refused step again. */
export const isRetryableFailure = (code: unknown): boolean => codes.has(String(code));
