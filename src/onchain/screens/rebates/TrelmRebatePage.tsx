/*
 * Lists the rebates that a user can claim, with their total value, above a chart of rebate
 * examples and a ranking of users. Each token row starts its own claim through `claimRebate` and
 * follows its progress through the lock key that both share. The total is derived from the token
 * list, so it stays undefined until the last page of that list is there. The ranking comes from a
 * separate query and can load or fail on its own. The footer button shares the user's referral
 * code, and the button in the title bar leads to the records.
 */
import History from 'lucide-react-native/icons/history';
import { ScrollView, Text, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { PagedRows } from '@/component/list/PagedRows';
import { useAllPages, usePagedList } from '@/component/list/usePagedList';
import { PageFooter } from '@/component/page/PageFooter';
import { useQuery } from '@/network/query/useQuery';
import { useWalletFormatters } from '@/onchain/amounts';
import { claimableValueOf, type RebateRank, type RebateToken } from '@/onchain/records/rebates';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import { TrelmRebateService } from '@/onchain/service/TrelmRebateService';
import { TokenName } from '@/onchain/views/token/TokenName';
import { TraderAvatar } from '@/onchain/views/trader/TraderAvatar';
import { shareInvitation } from '@/rewards/referrals/shareInvitation';
import { claimRebate, rebateLockKey } from './claimRebate';
import { RebateInfoHeader } from './RebateInfoHeader';
import { truncateString } from './truncateString';

/**
 * A token with its claimable amount, the value of that amount and a button that claims all of it.
 * The row keeps no state of its own: what it shows comes from the list and from the lock of the
 * claim.
 */
const TokenRow = ({ rebate }: { rebate: RebateToken }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { amount, money } = useWalletFormatters();
  const { token_address, symbol, claimable_amount, value_usd } = rebate;
  // The key contains the token's address, so only the button of the token being claimed shows
  // progress. It has to be the same key that `claimRebate` locks.
  const isBusy = useBusy(rebateLockKey(token_address));
  // A token stays in the list with an amount of 0 after its claim, so its row remains but the
  // button is disabled. An amount that isn't a number becomes `NaN`, and `NaN > 0` is false, which
  // disables the button too.
  const isClaimable = Number(claimable_amount) > 0;
  // The promise of `claimRebate` is ignored with `void`, as the claim reports its outcome itself
  // in toasts.
  return (
    <View style={style.row}>
      <TokenName token={rebate} detail={token_address === ETH_ADDRESS ? 'Ethereum' : undefined} />
      <View style={style.end}>
        <Text numberOfLines={1} style={style.amount}>
          {`${amount(claimable_amount)} ${truncateString(symbol)}`}
        </Text>
        <Text numberOfLines={1} style={style.detail}>
          {money(value_usd)}
        </Text>
      </View>
      <VButton
        text={st('onchain_rebate_claim')}
        disabled={!isClaimable}
        loading={isBusy}
        onPress={() => void claimRebate(token_address)}
        style={style.button}
        textStyle={style.buttonText}
      />
    </View>
  );
};

/**
 * One place of the ranking. A user without a name gets "--", so that the row keeps its layout.
 */
const RankRow = ({ rankedUser }: { rankedUser: RebateRank }) => {
  const style = useStyle(styles);
  // Unlike `money`, `dollars` doesn't convert to the user's currency: rankings are in dollars for all users.
  const { dollars } = useWalletFormatters();
  const { rank, name, avatar, amount_usd } = rankedUser;
  return (
    <View style={style.row}>
      <Text style={style.rank}>{rank}</Text>
      <TraderAvatar trader={{ avatar }} size={32} />
      <Text numberOfLines={1} style={style.name}>
        {name || '--'}
      </Text>
      <Text style={style.amount}>{dollars(amount_usd)}</Text>
    </View>
  );
};

/**
 * Kept apart from the page component so that its queries start when `SignedInPage` renders its
 * children, not as soon as the page itself renders.
 */
const Content = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { money } = useWalletFormatters();
  // The invite button is disabled until there is a code. `onPress` checks it again, which also
  // narrows its type for `shareInvitation`.
  const { referralCode } = useAccountInfo();
  // All pages are loaded, as the total is calculated from them.
  const tokens = useAllPages(usePagedList(TrelmRebateService.getUserTokenList()));
  // `ranking` holds the remaining fields of the query, which `PagedRows` takes as the state of the
  // list next to the rows themselves.
  const { data: rankedUsers, ...ranking } = useQuery(TrelmRebateService.getRebateRankList());
  // Undefined while pages are missing or nothing has loaded. With the first of two pages loaded, a
  // sum would be too low and jump up later, so `money` gets undefined until the second page is
  // there.
  const total = tokens.hasMore ? undefined : tokens.listData && claimableValueOf(tokens.listData);
  return (
    <>
      <ScrollView contentContainerStyle={style.page}>
        <View style={style.total}>
          <Text style={style.detail}>{st('onchain_rebate_total')}</Text>
          <Text style={style.figure}>{money(total)}</Text>
        </View>
        <View style={style.list}>
          <PagedRows pages={tokens} emptyState={st('onchain_rebate_none')} isSection>
            {(rebate) => <TokenRow key={rebate.token_address || rebate.symbol} rebate={rebate} />}
          </PagedRows>
        </View>
        <RebateInfoHeader />
        <View style={style.list}>
          <Text role="heading" style={style.title}>
            {st('onchain_rebate_rank')}
          </Text>
          <PagedRows rows={rankedUsers} list={ranking} emptyState={st('onchain_rebate_rank_none')} isSection>
            {(rankedUser) => <RankRow key={rankedUser.rank} rankedUser={rankedUser} />}
          </PagedRows>
        </View>
      </ScrollView>
      <PageFooter>
        <PrimaryButton
          title={st('word_invite_friends')}
          isDisabled={!referralCode}
          onPress={() => referralCode && shareInvitation(referralCode)}
        />
      </PageFooter>
    </>
  );
};

/** Rebates on swap fees of the user and invited friends. */
export default function TrelmRebatePage() {
  // The hooks here serve only the title bar. Everything that depends on the account is in
  // `Content`.
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <SignedInPage
      title={st('onchain_rebate')}
      right={
        <TouchableOpacity
          aria-label={st('onchain_rebate_records')}
          onPress={() => navigate('TrelmRecordsPage')}
          style={style.records}
        >
          <History size={20} color={accent} />
        </TouchableOpacity>
      }
    >
      <Content />
    </SignedInPage>
  );
}

/**
 * `row` is shared by the token rows and the ranking. `end` is limited to 40%, less than in rows
 * without a button, to leave room for the token name and the claim button. `tabular-nums` gives
 * all digits the same width, so that figures line up between rows.
 */
const styles = createStyles((t) => ({
  page: { gap: 24, paddingTop: 12, paddingBottom: 24 },
  total: { paddingHorizontal: 16 },
  figure: { ...font.figure, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  list: { paddingHorizontal: 16 },
  title: { marginBottom: 4, ...font.title, fontWeight: '600', color: t.accent },
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12 },
  end: { maxWidth: '40%', alignItems: 'flex-end', gap: 2 },
  amount: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  detail: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  button: { minHeight: 32, minWidth: 72, paddingVertical: 4, paddingHorizontal: 12 },
  buttonText: { ...font.body },
  rank: { width: 20, ...font.body, color: t.secondary, fontVariant: ['tabular-nums'] },
  name: { flex: 1, ...font.body, color: t.accent },
  records: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
}));
