import { map, type Observable } from 'rxjs';
import { base64OfText } from './base64OfText';
import { getFingerPrint } from './getFingerPrint';

/** Risk data of the device, sent to the servers as `bzdata`. All types return the same data. */
export const calcEnvData = (_bzDataType: number, userId?: string): Observable<string> =>
  getFingerPrint(userId).pipe(map((record) => base64OfText(JSON.stringify(record))));
