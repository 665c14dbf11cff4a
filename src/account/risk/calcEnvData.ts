import { map, type Observable } from 'rxjs';
import { base64OfText } from './base64OfText';
import { getFingerPrint } from './getFingerPrint';

/** The device's risk data as requests carry it: in "bzdata". There is one kind, which all numbers mean. */
export const calcEnvData = (_bzDataType: number, userId?: string): Observable<string> =>
  getFingerPrint(userId).pipe(map((record) => base64OfText(JSON.stringify(record))));
