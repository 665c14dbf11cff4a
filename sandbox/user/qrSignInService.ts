/*
 * Lets a signed-in user approve another device in two calls: the first describes the device and
 * leaves the code usable, the second uses it up. Both consult one set per sandbox, so a used code
 * fails in either call.
 */
import { fail, ok } from '../core/envelope';
import type { Service } from '../core/service';
import { oncePerWorld } from './oncePerWorld';
import { withUser } from './withUser';

interface Code {
  qrcode_id: string;
}

const expired = () => fail(-100621, 'code expired');
const usedIn = oncePerWorld(() => new Set<string>());

/** Sign-in of other devices by QR code. Accepts every code once. */
export const qrSignInService: Service = {
  hosts: ['accountServiceHost'],
  register: (app, world) => {
    const used = usedIn(world);
    app.post(
      '/account/verify_qrcode',
      withUser(world, (_account, body: Code) =>
        used.has(body.qrcode_id)
          ? expired()
          : ok({ device: 'Chrome on Windows', location: 'Sandbox', ip: '127.0.0.1' }),
      ),
    );
    app.post(
      '/account/auth_qrcode_login',
      withUser(world, (_account, body: Code) => {
        // Nothing is awaited between check and `add`, so two simultaneous requests can't both use
        // a code.
        if (used.has(body.qrcode_id)) return expired();
        used.add(body.qrcode_id);
        return ok({});
      }),
    );
  },
};
