/*
 * Shows the history of rebates in three tabs: payouts, rebates and cashback. Payouts and earnings
 * are different records with different ids, so each has its own list kind, which pairs a key
 * function with a row component for `WalletList`. Both row components only choose the detail text
 * and its colour, and leave the layout to one shared `Row`. Only the list of the selected tab is
 * mounted, so the other lists aren't requested until their tab is opened.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { usePagedList } from '@/component/list/usePagedList';
import { PageTabs } from '@/component/tabs/PageTabs';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';
import type { RebateClaim, RebateRecord } from '@/onchain/records/rebates';
import { type ListKind, WalletList } from '@/onchain/screens/lists/WalletList';
import { TrelmRebateService } from '@/onchain/service/TrelmRebateService';
import { TokenName } from '@/onchain/views/token/TokenName';
import { withSign } from '@/platform/device/isRTL';

/**
 * What `ClaimRow` and `EarnedRow` pass to the shared row. Both kinds of record have the token
 * fields, the amount and the creation time that it reads.
 */
interface RowProps {
  record: RebateClaim | RebateRecord;
  /** Text below the amount: the state of a payout, or the friend whose swap earned the rebate. */
  detail?: string;
  /**
   * Applies to `detail` only. The amount keeps its own colour, which changes only for a rejected
   * payout.
   */
  color?: string;
  /** The payout was rejected. */
  isRejected?: boolean;
}

/**
 * The plus sign is added only to a known amount, as otherwise it would stand in front of a
 * placeholder. A rejected payout keeps its sign and amount but is crossed out, as it wasn't
 * received. Without a `detail`, the line below the amount is left out.
 */
const Row = ({ record, detail, color, isRejected = false }: RowProps) => {
  const style = useStyle(styles);
  const { amount } = useWalletFormatters();
  const { year_minute } = useDateFormatter();
  return (
    <View style={style.row}>
      <TokenName token={record} detail={year_minute(record.create_time)} />
      <View style={style.end}>
        <Text numberOfLines={1} style={[style.amount, isRejected && style.crossedOut]}>
          {withSign(isKnownNumber(record.amount) ? '+' : '', amount(record.amount))}
        </Text>
        {detail !== undefined && (
          <Text numberOfLines={1} style={[style.detail, { color }]}>
            {detail}
          </Text>
        )}
      </View>
    </View>
  );
};

/**
 * Partial because the status `unknown` has no text; `ClaimRow` shows "--" for it.
 */
const claimStates: Partial<Record<RebateClaim['status'], PlainMessageId>> = {
  pending: 'word_on_its_way',
  success: 'onchain_rebate_success',
  reject: 'onchain_rebate_reject',
};

const ClaimRow = ({ item }: { item: RebateClaim }) => {
  const st = useStr();
  const { secondary, error, colorWarning } = useTheme();
  // Unlike `claimStates`, this has an entry for each status, including `unknown`. A new status
  // needs a colour here, and a text above unless "--" is enough.
  const color = { pending: colorWarning, success: secondary, reject: error, unknown: secondary }[item.status];
  const state = claimStates[item.status];
  return (
    <Row
      record={item}
      detail={state ? st(state) : '--'}
      color={color}
      isRejected={item.status === 'reject'}
    />
  );
};
/**
 * `from_user` is passed on as it is: if it's undefined, `Row` shows no second line.
 */
const EarnedRow = ({ item }: { item: RebateRecord }) => {
  const { secondary } = useTheme();
  return <Row record={item} detail={item.from_user} color={secondary} />;
};

/**
 * Defined outside the components, so that `Row` and `keyOf` stay the same between renders. A
 * component created during a render would be a new type each time, and React would mount all rows
 * again.
 */
const claims: ListKind<RebateClaim> = {
  keyOf: ({ claim_id }) => claim_id,
  Row: ClaimRow,
};
const earned: ListKind<RebateRecord> = {
  keyOf: ({ record_id }) => record_id,
  Row: EarnedRow,
};

/**
 * The query hook runs inside this component, so the list is requested when the tab is shown.
 */
const Claims = () => <WalletList kind={claims} list={usePagedList(TrelmRebateService.claimHistoryList())} />;
const Earned = ({ type }: { type: 'rebate' | 'cashback' }) => (
  <WalletList kind={earned} list={usePagedList(TrelmRebateService.getHistoryList(type))} />
);

// Rebates are earned with the swaps of friends, cashback with the user's own. The first tab lists the payouts (claims) of both.
const tabs = [
  { key: 'Withdraw', title: 'trelM_withdraw_records_title' },
  { key: 'Rebate', title: 'trelM_rebate_records_title' },
  { key: 'Cashback', title: 'trelM_cashback_records_title' },
] as const;
/**
 * Derived from `tabs`, so a new tab extends this type by itself, but it also needs its own line in
 * `Records` to show a list.
 */
type TrelmRecordsTabName = (typeof tabs)[number]['key'];

const Records = () => {
  const st = useStr();
  // The selection is local state, so the page starts with the payouts each time it's mounted.
  const [selectedTab, setSelectedTab] = useState<TrelmRecordsTabName>('Withdraw');
  return (
    <>
      <PageTabs
        tabs={tabs.map(({ key, title }) => ({ key, title: st(title) }))}
        shown={selectedTab}
        onShow={setSelectedTab}
      />
      {selectedTab === 'Withdraw' && <Claims />}
      {selectedTab === 'Rebate' && <Earned key={selectedTab} type="rebate" />}
      {selectedTab === 'Cashback' && <Earned key={selectedTab} type="cashback" />}
    </>
  );
};

/** History of rebates and their payouts. */
export default function TrelmRecordsPage() {
  return (
    <SignedInPage title={useStr()('onchain_rebate_records')}>
      <Records />
    </SignedInPage>
  );
}

/**
 * `row` has its own horizontal padding, as the list around it adds none here.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  end: { maxWidth: '50%', alignItems: 'flex-end', gap: 2 },
  amount: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  crossedOut: { color: t.secondary, textDecorationLine: 'line-through' },
  detail: { ...font.label },
}));
