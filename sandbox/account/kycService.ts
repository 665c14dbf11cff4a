// Simulates the services for verification levels (KYC).

import { demoUserId } from '../core/demoAccount';
import { fail, ok } from '../core/envelope';
import { oncePerWorld } from '../core/oncePerWorld';
import type { Service, World } from '../core/service';
import { friendId } from './accounts';
import { withUser } from './withUser';

interface Kyc {
  /** 1: the user has entered personal data. 2: the identity was checked, too. */
  kycLevel: 0 | 1 | 2;
  /** Country of the user's identity document. */
  kycRegion?: string;
  firstname?: string;
  lastname?: string;
  /** Reasons why the last identity check failed. */
  rejection?: string[];
}

const kycsIn = oncePerWorld(
  () =>
    new Map<string, Kyc>([
      [demoUserId, { kycLevel: 2, kycRegion: 'IRL', firstname: 'Ada', lastname: 'Lovelace' }],
      [friendId, { kycLevel: 2, kycRegion: 'IRL' }],
    ]),
);

/** Users without a verification have level 0. */
export const kycOf = (world: World, userId: string): Kyc => kycsIn(world).get(userId) ?? { kycLevel: 0 };

export const setKyc = (world: World, userId: string, kyc: Kyc) => {
  kycsIn(world).set(userId, kyc);
};

const levelInfo = ({ kycLevel, rejection }: Kyc) => {
  const result = kycLevel === 2 ? 'PASSED' : rejection ? 'FAILED' : 'NOT_STARTED';
  const secondLevel = { level: 2, result, failReason: rejection ?? [] };
  // Here, each failed check is a final rejection, after which the server lists only the rejected level.
  return rejection
    ? [secondLevel]
    : [{ level: 1, result: kycLevel ? 'PASSED' : 'NOT_STARTED', failReason: [] }, secondLevel];
};

/** Returns a user's verification level. */
export const kycLevelsService: Service = {
  hosts: ['accountHost'],
  register: (app, world) => {
    app.get(
      '/user/get_kyc_info_v3',
      withUser(world, ({ userId }) => {
        const kyc = kycOf(world, userId);
        return ok({
          kycLevel: kyc.kycLevel,
          // 99 would exempt the user from verification.
          userLevel: 0,
          // If true, the user needs level 2 in any case.
          OnlyKyc2: false,
          isNewUser: kyc.kycLevel === 0,
          kycRegion: kyc.kycRegion ?? '',
          kycInfo: { levelInfo: levelInfo(kyc) },
        });
      }),
    );
  },
};

/** Saves personal data for level 1, and simulates the identity check for level 2. */
export const kycService: Service = {
  hosts: ['accountServiceHost'],
  register: (app, world) => {
    const kycs = kycsIn(world);
    const returnToken = withUser(world, ({ userId }) => ok(`identity.${userId}`));
    app.get('/user/get_sumsub_token_v2', returnToken);
    app.get('/user/get_resetotp_sumsub_token', returnToken);

    app.post(
      '/user/save_kyc_info_v2',
      withUser(
        world,
        ({ userId }, body: Partial<Record<'country' | 'region' | 'first_name' | 'last_name', string>>) => {
          const region = body.region ?? body.country;
          if (region === 'USA') return fail(-1, 'KYC_NOT_SUPPORT_US_REGION_ERROR');
          if (region === 'PRK') return fail(-1, 'KYC_FORBIDDEN_REGION_ERROR');
          kycs.set(userId, {
            kycLevel: 1,
            kycRegion: region,
            firstname: body.first_name,
            lastname: body.last_name,
          });
          return ok({});
        },
      ),
    );
    // Clears a failed identity check, so that the user can start it again. The app doesn't call this after final rejections. As
    // all are final here, only tests use it.
    app.post(
      '/migration/reset_kyc',
      withUser(world, ({ userId }) => {
        kycs.set(userId, { ...kycOf(world, userId), kycLevel: 1, rejection: undefined });
        return ok({});
      }),
    );
    // Sent by the page that simulates the identity service.
    app.post(
      '/user/sandbox_identity_result',
      withUser(world, ({ userId }, body: { isPassed: boolean }) => {
        const kyc = kycOf(world, userId);
        kycs.set(
          userId,
          body.isPassed
            ? { ...kyc, kycLevel: 2, rejection: undefined }
            : { ...kyc, rejection: ['SELFIE_MISMATCH'] },
        );
        return ok({});
      }),
    );
  },
};
