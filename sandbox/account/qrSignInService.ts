// Simulates the sign-in of other devices by QR code.

import { fail, ok } from '../core/envelope';
import { oncePerWorld } from '../core/oncePerWorld';
import type { Service } from '../core/service';
import { withUser } from './withUser';

interface CodeRequest {
  qrcode_id: string;
}

const codeExpired = () => fail(-100621, 'code expired');
/**
 * Holds the codes that were already used for a sign-in. A code that is not in the set counts as
 * valid.
 */
const usedCodesIn = oncePerWorld(() => new Set<string>());

/** Sign-in of other devices by QR code. Accepts every code once. */
export const qrSignInService: Service = {
  hosts: ['accountServiceHost'],
  register: (app, world) => {
    const usedCodes = usedCodesIn(world);
    // Leaves the code unused, so that the same code can still be confirmed by the second route.
    app.post(
      '/account/verify_qrcode',
      withUser(world, (_account, body: CodeRequest) =>
        usedCodes.has(body.qrcode_id)
          ? codeExpired()
          : ok({ device: 'Chrome on Windows', location: 'Sandbox', ip: '127.0.0.1' }),
      ),
    );
    app.post(
      '/account/auth_qrcode_login',
      withUser(world, (_account, body: CodeRequest) => {
        if (usedCodes.has(body.qrcode_id)) return codeExpired();
        // Follows the check without an `await` in between, so two requests with the same code
        // cannot both succeed.
        usedCodes.add(body.qrcode_id);
        return ok({});
      }),
    );
  },
};
