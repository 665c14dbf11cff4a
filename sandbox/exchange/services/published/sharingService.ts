// Simulates the service for sharing bots.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { personToWire } from '../../../community/people';
import { servicesFor } from '../../../core/service';
import { defaultCodeOf } from '../../../rewards/referrals/shareCodes';
import { investedIn } from '../../bots/bot';
import { hidesSettingsFromOwner } from '../../bots/hiddenSettings';
import { formatMoney, sumOf } from '../../money';
import { pageOf } from '../../pages';
import {
  authenticatedRoute,
  idempotent,
  type PublicRequestContext,
  publicRoute,
  type RequestContext,
} from '../authenticatedRoute';
import { toPublicRecord } from './copyService';

/** Settings that the owner of a shared bot can change. Those without a comment are only stored and returned. */
const settingNames = [
  'fee_rate',
  // The owner's share of the profit of copies: "0.1" is 10%.
  'share_ratio',
  // Whether the owner may change `parameter_hidden`.
  'allow_parameter_hidden',
  // Hides the bot's settings from other users.
  'parameter_hidden',
  'extra_data',
  // The bot can still be copied after it has ended.
  'enable_follow_closed',
] as const;

/** Sharing settings of a bot, created with defaults when its owner first requests them. */
const shareOf = ({ exchange, userId, account }: RequestContext, id: unknown) => {
  const holding = exchange.holdings.find(userId, id);
  holding.share ??= {
    // Unlike the bot's own id, but the same after a restart.
    id: `s${(Number(holding.id) * 7919).toString(36)}`,
    settings: {
      nickname: account.nickname,
      fee_rate: '0',
      share_ratio: '0',
      allow_parameter_hidden: true,
      parameter_hidden: false,
      extra_data: {},
      enable_follow_closed: true,
    },
  };
  return holding.share;
};

const readShare = (context: RequestContext) => {
  const { id, settings } = shareOf(context, context.query.hm_order_id);
  const { share_ratio, nickname: _nickname, ...others } = settings;
  // Users of copies can't share settings that their leader hides.
  const isHidden = hidesSettingsFromOwner(
    context.exchange.holdings.find(context.userId, context.query.hm_order_id),
  );
  return {
    ...others,
    ...(isHidden && { allow_parameter_hidden: false, parameter_hidden: true }),
    // The app expects this spelling.
    shared_ration: share_ratio,
    unique_id: id,
  };
};

const changeShare = (context: RequestContext) =>
  idempotent(context, { action: 'share' }, () => {
    const share = shareOf(context, context.body.hm_order_id);
    // A request replaces all settings, so missing ones are removed.
    share.settings = {
      nickname: context.account.nickname,
      ...Object.fromEntries(settingNames.map((name) => [name, context.body[name]])),
    };
    share.isListed = true;
    share.listedTime ??= context.exchange.events.now();
    return { unique_id: share.id };
  });

const findShared = ({ exchange }: PublicRequestContext, shareId: unknown) =>
  exchange.holdings.allShared().find(({ share }) => share?.id === shareId);

/** Sharing conditions of a bot, for users with its link. */
const settingsOf = (context: PublicRequestContext) => {
  const { id, kind, share } = findShared(context, context.query.unique_id) ?? {};
  if (!share) throw new RejectedRequestError(40000300, 'this bot is not shared');
  const { share_ratio, parameter_hidden = false, enable_follow_closed = false } = share.settings;
  return { hm_order_id: id, hm_order_type: kind?.type, share_ratio, parameter_hidden, enable_follow_closed };
};

/** A shared bot, for users with its link. */
const sharedBot = (context: PublicRequestContext) => {
  const { world, exchange, params } = context;
  const holding = findShared(context, params.shareId);
  if (!holding?.share) throw new RejectedRequestError(40000300, 'this bot is not shared');
  return {
    hm_order_id: holding.id,
    share_code: defaultCodeOf(world, holding.userId),
    user_id: holding.userId,
    nickname: holding.share.settings.nickname,
    hm_order: toPublicRecord(exchange, holding),
  };
};

/** Profit shares received from copies within a period, the latest first. */
const benefits = ({ exchange, userId, body }: RequestContext) => {
  const ownBotIds = new Set(exchange.holdings.of(userId).map(({ id }) => id));
  // Of an entry, `why` is the type and `of` the bot that was copied.
  const payments = exchange.ledger.journal.filter(
    ({ why, of, time }) =>
      why === 'profit_share' &&
      ownBotIds.has(String(of)) &&
      time >= Number(body.start_time) &&
      time <= Number(body.end_time),
  );
  const { results, next_page_token } = pageOf(payments.toReversed(), {
    page_token: typeof body.page_token === 'string' ? body.page_token : undefined,
    limit: Number(body.page_size),
  });
  return {
    list: results.map(({ time, amount, coin, of }) => ({
      hm_order_id: of,
      coin,
      amount: formatMoney(amount),
      create_time: time,
      status: 'finished',
    })),
    next_page_token,
  };
};

/** Users who have copied one of the user's bots, the latest first. The sandbox doesn't know who has used its link. */
const invitations = ({ exchange, world, userId, params, query }: RequestContext) => {
  const copies = exchange.holdings.followersOf(exchange.holdings.find(userId, params.id).id).toReversed();
  const { results, next_page_token } = pageOf(copies, query);
  return {
    results: results.map((copy) => ({
      ...personToWire(world, copy.userId),
      amount: formatMoney(investedIn(copy)),
      create_time: copy.createTime,
    })),
    next_page_token,
    total: copies.length,
    total_amount: formatMoney(sumOf(copies, investedIn)),
  };
};

/** Sharing of bots, and the income from it. */
export const sharingServices = servicesFor({
  TRADE_HOST: (app, world) => {
    app.get('/orders/order_share/:shareId', publicRoute(world, sharedBot));
  },
  tradingBotApiHost: (app, world) => {
    app.get(
      '/:type/:id/invest_only_check/',
      authenticatedRoute(world, ({ exchange, params }) => ({
        invite_only: exchange.holdings.shared(params.id).share?.isInviteOnly === true,
      })),
    );
    app.get('/future_grid_v4/:id/invitations/', authenticatedRoute(world, invitations));
  },
  kolTApi: (app, world) => {
    // Empty, so that the app uses its own background.
    app.get(
      '/copy_trade/share_background_image',
      publicRoute(world, () => ({ background_image: '' })),
    );
  },
  rebateHost: (app, world) => {
    app.post('/v2/kol/benefit/transaction', authenticatedRoute(world, benefits));
  },
  kolFApi: (app, world) => {
    app.get('/fetch_or_create_trading_bot_order_v2', authenticatedRoute(world, readShare));
    app.post('/trading_bot_order', authenticatedRoute(world, changeShare));
    app.get('/trading_bot_order', publicRoute(world, settingsOf));
  },
});
