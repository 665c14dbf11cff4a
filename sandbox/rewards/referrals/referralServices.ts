// Simulates the services for invitations and rebates.

import { requireExistingAccount } from '../../account/accounts';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import { type Service, servicesFor } from '../../core/service';
import { formatMoney } from '../../exchange/money';
import { pageAfter, pageOf } from '../../exchange/pages';
import {
  authenticatedRoute,
  idempotent,
  type RequestContext,
} from '../../exchange/services/authenticatedRoute';
import { grouped } from './grouped';
import { type Invitation, invitationOf, invite, invitedBy, maskedNameOf } from './invitations';
import {
  hasDeposited,
  hasTraded,
  historyOf,
  overviewOf,
  rebatesOf,
  statisticsOf,
  totalRebateOf,
  typeOf,
} from './rebateFigures';
import type { Rebate } from './rebates';
import { changeCode, codesOf, createCode, defaultCodeOf, partsToWire, type ShareCode } from './shareCodes';

/** Total in US dollars of the user's rebates for fees that one invited user has paid. */
const totalRebateFrom = (context: RequestContext, payer: string) =>
  totalRebateOf(rebatesOf(context).filter((rebate) => rebate.payer === payer));

/** Statistics of a share code. */
const figuresOf = (context: RequestContext, { code }: ShareCode) => {
  // Compares the text of the codes. Each rebate stores that same text when it is paid, so
  // invitations and rebates of one code can be matched without a link between them.
  const invitations = invitedBy(context.world, context.userId).filter(
    (invitation) => invitation.code.code === code,
  );
  // These figures are worked out again on every call, so they reflect rebates paid since the code
  // was created or last listed.
  return {
    invite_count: invitations.length,
    trade_count: invitations.filter((invitation) => hasTraded(context.exchange, invitation)).length,
    rebate_total: totalRebateOf(rebatesOf(context).filter((rebate) => rebate.code === code)),
  };
};

/**
 * All answers that show a whole code go through here: creation, change and list. `client_order_id`
 * is left out for codes that were created without one, because spreading `undefined` adds no
 * field.
 */
const codeToWire = (context: RequestContext, shareCode: ShareCode) => ({
  share_code: shareCode.code,
  // Servers send numbers and texts in this field.
  default: shareCode.isDefault ? '1' : 0,
  remark: shareCode.remark,
  ...partsToWire(shareCode),
  ...figuresOf(context, shareCode),
  create_time: shareCode.createTime,
  ...(shareCode.clientId && { client_order_id: shareCode.clientId }),
});

/**
 * Creates a code with a randomly drawn text, as `createCode` gets no text here. A repeated request
 * with the same `client_order_id` gets the first answer again instead of a second code. Without an
 * id, each accepted request adds a code, until the user has 20 including the first one.
 */
const createShareCode = (context: RequestContext) => {
  const { world, exchange, userId, body } = context;
  // Wrapped in a function so that `idempotent` can decide whether the code is created at all.
  // Calling `createCode` before that check would add a code on each repetition.
  const create = () => codeToWire(context, createCode(world, userId, body, exchange.events.now()));
  // The id is optional, but `idempotent` rejects requests without one.
  return body.client_order_id === undefined
    ? create()
    : idempotent(context, { action: 'create code' }, create);
};

/**
 * Shared by two lists that name the id differently: `/v2/invite_user_list` keeps `user_id`, while
 * `/share_grid/referral_history` renames it to `id`.
 */
const invitationToWire = (context: RequestContext, invitation: Invitation) => ({
  user_id: invitation.userId,
  nickname: maskedNameOf(context.world, invitation),
  register_time: invitation.time,
  rebate_total: totalRebateFrom(context, invitation.userId),
});

/**
 * Returns one page of the invited users, while `total` counts all of them. The list is cut before
 * it is converted, because each conversion searches the rebates.
 */
const invitedUsers = (context: RequestContext) => {
  const { world, exchange, userId, query } = context;
  const invitations = invitedBy(world, userId);
  // Pages count from 1: page 2 with size 10 gives `slice(10, 20)`. If either value is missing,
  // both bounds are NaN, which `slice` treats as 0, so the list is empty.
  const [page, size] = [Number(query.page), Number(query.page_size)];
  return {
    list: invitations.slice((page - 1) * size, page * size).map((invitation) => ({
      ...invitationToWire(context, invitation),
      share_code: invitation.code.code,
      has_deposited: hasDeposited(exchange, invitation),
      has_traded: hasTraded(exchange, invitation),
    })),
    total: invitations.length,
  };
};

/** Share code with which the user joined, and the parts of the fees that it pays back to the user. */
const ownInvitation = ({ world, userId }: RequestContext) => {
  // Users who joined without a code have no invitation. They get an empty object, not an error.
  const { code } = invitationOf(world, userId) ?? {};
  if (!code) return {};
  // `user_id` and `nickname` belong to the owner of the code, not to the user who asks.
  return {
    share_code: code.code,
    user_id: code.userId,
    nickname: maskedNameOf(world, { userId: code.userId }),
    ...partsToWire(code),
  };
};

/**
 * `value` is an amount of `coin`, not its worth in dollars, so values of different coins can't be
 * added up.
 */
const rebateToWire = ({ exchange }: RequestContext, rebate: Rebate) => ({
  coin: rebate.coin,
  value: formatMoney(rebate.amount),
  rebate_type: typeOf(exchange, rebate),
  timestamp: rebate.time,
});

/** `commission_type`: "rebate" for fees of invited users, "cashback" for the user's own. */
const rebatePage = (context: RequestContext) => {
  const { exchange, userId, query } = context;
  // `userId` of a rebate is its recipient for both kinds, so one comparison is enough. Any other
  // `commission_type` matches nothing and gives an empty page. `payRebates` appends in the order
  // of payment, so reversing puts the newest first.
  const ownRebates = exchange.rebates
    .filter(({ kind, userId: receiver }) => kind === query.commission_type && receiver === userId)
    .toReversed();
  // Requests send the position as `next_page_token`, but `pageOf` reads `page_token`. It comes
  // after the spread so that it wins over a field of that name in the query.
  const { results, next_page_token } = pageOf(ownRebates, { ...query, page_token: query.next_page_token });
  return {
    rebates: results.map((rebate) => ({ rebate_id: rebate.id, ...rebateToWire(context, rebate) })),
    next_page_token: next_page_token ?? '',
  };
};

/**
 * Uses UTC, so the time zone of the machine doesn't move a rebate into another month. JavaScript
 * counts months from 0, hence the 1: a time in June 2026 gives "6/2026", without a leading zero.
 */
const monthOf = (time: number) => {
  const date = new Date(time);
  return `${date.getUTCMonth() + 1}/${date.getUTCFullYear()}`;
};

/** Statistics of the months with an invitation or a rebate. */
const monthlyStats = (context: RequestContext) => {
  const invitations = grouped(invitedBy(context.world, context.userId), ({ time }) => monthOf(time));
  const rebates = grouped(rebatesOf(context), ({ time }) => monthOf(time));
  // A month may have only invitations or only rebates, so the keys of both groups are merged and
  // the absent side counts as zero. The set keeps a month that occurs in both from being listed
  // twice.
  return [...new Set([...invitations.keys(), ...rebates.keys()])].map((date_time) => ({
    date_time,
    invite_count: invitations.get(date_time)?.length ?? 0,
    rebate_total: totalRebateOf(rebates.get(date_time) ?? []),
  }));
};

/** Number of users invited directly or by other invited users. */
const countAll = (context: RequestContext, userId: string): number =>
  invitedBy(context.world, userId).reduce(
    (sum, invitation) => sum + 1 + countAll(context, invitation.userId),
    0,
  );

/**
 * Body of the sandbox's own invitation route. The schema there must name the same two fields,
 * since this type has no effect at runtime.
 */
interface InvitationRequest {
  account: string;
  code: string;
}

/** Invitations, share codes and rebates. */
export const referralServices: Service[] = servicesFor({
  rebateHost: (app, world) => {
    // Works for users who never created a code: `codesOf` adds their first one on demand, so user
    // 77 gets "V77" until another code becomes the default.
    app.get(
      '/v2/velkor_link',
      authenticatedRoute(world, ({ userId }) => ({
        share_code: defaultCodeOf(world, userId),
        user_id: userId,
      })),
    );
    app.get(
      '/v2/my_inviter',
      authenticatedRoute(world, ({ userId }) => {
        const { code } = invitationOf(world, userId) ?? {};
        return code ? { share_code: code.code, user_id: code.userId } : {};
      }),
    );
    // The signed-in user becomes the invited one, and `share_code` is the code of the inviter.
    // `payRebates` looks up the invitation when a fee is booked, so a fee booked before this call
    // has earned nothing.
    app.post(
      '/v2/bind_inviter',
      authenticatedRoute(world, ({ userId, exchange, body }) => {
        invite(world, body.share_code, { userId, time: exchange.events.now() });
        return {};
      }),
    );
    app.get('/v2/rebate_full', authenticatedRoute(world, overviewOf));
    app.get('/v2/rebate_stat', authenticatedRoute(world, statisticsOf));
    app.get('/v2/rebate_history', authenticatedRoute(world, historyOf));
    // A shorter form of `/v2/share_code_list`, without the parts of the fee and the number of
    // traders.
    app.get(
      '/v2/invite_link_list',
      authenticatedRoute(world, (context) => ({
        list: codesOf(world, context.userId).map((shareCode) => {
          const { invite_count, rebate_total } = figuresOf(context, shareCode);
          return { share_code: shareCode.code, remark: shareCode.remark, invite_count, rebate_total };
        }),
      })),
    );
    app.get('/v2/invite_user_list', authenticatedRoute(world, invitedUsers));
    app.get(
      '/v2/share_code_list',
      authenticatedRoute(world, (context) => ({
        list: codesOf(world, context.userId).map((shareCode) => codeToWire(context, shareCode)),
      })),
    );
    app.post('/v2/create_share_code', authenticatedRoute(world, createShareCode));
    // Answers with the complete code after the change, including the fields that the request left
    // out.
    app.post(
      '/v2/share_code_operation',
      authenticatedRoute(world, (context) =>
        codeToWire(context, changeCode(world, context.userId, context.body, context.exchange.events.now())),
      ),
    );
    app.get('/v2/bound_share_code_info', authenticatedRoute(world, ownInvitation));
    app.get('/v2/commission/rebates', authenticatedRoute(world, rebatePage));
  },
  brokerApiHost: (app, world) => {
    // If a user invited B and C, and B invited D, the direct count is 2 and the total is 3.
    // `countAll` adds 1 for each invited user plus that user's own count, and ends at users who
    // invited nobody.
    app.get(
      '/commission/statistics/users/',
      authenticatedRoute(world, (context) => ({
        child_node_count: invitedBy(world, context.userId).length,
        total_node_count: countAll(context, context.userId),
      })),
    );
    // Without `limit` the bound is NaN, which `slice` treats as 0, so the answer is an empty list.
    app.get(
      '/commission/rebates/',
      authenticatedRoute(world, (context) =>
        rebatesOf(context)
          .slice(0, Number(context.query.limit))
          .map((rebate) => rebateToWire(context, rebate)),
      ),
    );
    // The total covers the time from `from` onwards, or all times without it. Clients expect a
    // list, even though it holds a single element.
    app.get(
      '/commission/',
      authenticatedRoute(world, (context) => [
        { value: totalRebateOf(rebatesOf(context), [Number(context.query.from ?? 0), Infinity]) },
      ]),
    );
  },
  tradeServiceHost: (app, world) => {
    app.get(
      '/share_grid/my_referrals',
      authenticatedRoute(world, (context) => {
        const invitations = invitedBy(world, context.userId);
        return {
          referral_code: defaultCodeOf(world, context.userId),
          invite_count: invitations.length,
          trade_count: invitations.filter((invitation) => hasTraded(context.exchange, invitation)).length,
          rebate_total: totalRebateOf(rebatesOf(context)),
        };
      }),
    );
    app.get(
      '/share_grid/referral_history',
      authenticatedRoute(world, (context) => {
        const { limit = '20', last_id } = context.query;
        // `pageAfter` gets elements with an `id`, which invitations lack, so the id of the invited
        // user serves as one. `has_more` compares elements by identity and therefore needs this
        // same array: mapping the invitations again would create new objects that never match.
        const invitations = invitedBy(world, context.userId).map((invitation) => ({
          ...invitation,
          id: invitation.userId,
        }));
        const page = pageAfter(invitations, last_id, limit);
        return {
          data: page.map((invitation) => {
            const { user_id: id, ...details } = invitationToWire(context, invitation);
            return { id, ...details };
          }),
          has_more: page.length > 0 && page.at(-1) !== invitations.at(-1),
        };
      }),
    );
    app.get('/share_grid/monthly_stats', authenticatedRoute(world, monthlyStats));
  },
  sandbox: (app, world) => {
    const text = { type: 'string' };
    const properties = { account: text, code: text };
    // Requests without one of the two texts fail this check before the handler runs.
    const body = { type: 'object', additionalProperties: false, required: ['account', 'code'], properties };
    /** Invites an account with a share code: `{ "account": "friend@velkor.test", "code": "FRIENDS" }`. */
    app.post<{ Body: InvitationRequest }>(
      '/referrals/invite',
      { schema: { body } },
      ({ body: { account, code } }) => {
        try {
          invite(world, code, {
            userId: requireExistingAccount(world, account).userId,
            time: world.clock.now(),
          });
        } catch (error) {
          // Only expected rejections, such as those for invalid input, become status 400 with
          // their message. Other errors pass through unchanged, so that a defect isn't reported as
          // a mistake of the caller.
          if (error instanceof RejectedRequestError)
            throw Object.assign(new Error(error.message), { statusCode: 400 });
          throw error;
        }
        return { account, code };
      },
    );
  },
});
