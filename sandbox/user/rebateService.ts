import { fail, ok } from '../core/envelope';
import type { Service } from '../core/service';
import { perWorld } from './perWorld';
import { withUser } from './withUser';

const rates = {
  vip: 1,
  realtime_btc_amount: '0.42',
  realtime_usdt_amount: '28150.4',
  realtime_future_btc_amount: '0',
  realtime_future_usdt_amount: '0',
  invest_usdt_amount: '12000',
  coin_fee_rate: '0.0005',
  coin_maker_fee_rate: '0.0004',
  coin_taker_fee_rate: '0.0005',
  leverage_fee_rate: '0.0005',
  leverage_maker_fee_rate: '0.0004',
  leverage_taker_fee_rate: '0.0005',
  futures_maker_fee_rate: '0.0002',
  futures_taker_fee_rate: '0.0005',
};

const levels = {
  rebate_level: '20',
  current_level: { level: '20', invite_number: 2, icon: 'commission_25.png' },
  next_level: { level: '30', invite_number: 10, icon: 'commission_30.png' },
  current_invite_number: 3,
};

/** Everybody's code tells who they are. */
const codeOf = (userId: string) => `V${userId}`;

const invitersIn = perWorld(() => new Map<string, string>());

/** Referrals, VIP levels and fees. */
export const rebateService: Service = {
  hosts: ['rebateHost'],
  register: (app, world) => {
    const inviters = invitersIn(world);
    app.get(
      '/v2/velkor_link',
      withUser(world, ({ userId }) => ok({ share_code: codeOf(userId), user_id: userId })),
    );
    app.get(
      '/v2/my_inviter',
      withUser(world, ({ userId }) => {
        const inviter = inviters.get(userId);
        return ok(inviter ? { share_code: codeOf(inviter), user_id: inviter } : {});
      }),
    );
    app.post(
      '/v2/bind_inviter',
      withUser(world, ({ userId }, body: { share_code: string }) => {
        const inviter = /^V(\w+)$/.exec(body.share_code)?.[1];
        if (!inviter || inviter === userId) return fail(-99002, 'no such code');
        if (inviters.has(userId)) return fail(-20002, 'already bound');
        if (inviters.get(inviter) === userId) return fail(-30007, 'circle');
        inviters.set(userId, inviter);
        return ok({});
      }),
    );
    app.get(
      '/vip/',
      withUser(world, () => ok(rates)),
    );
    app.get(
      '/level/',
      withUser(world, () => ok(levels)),
    );
  },
};
