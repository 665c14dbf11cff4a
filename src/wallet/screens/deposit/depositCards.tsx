/*
 * Shows deposits as cards with amount, status and progress. The pending ones of a coin come from
 * the history records, while the latest one is passed in by the page and docked at the bottom.
 * Both use the same card, and the page passes the id of the docked deposit as `excludedId` so that
 * it doesn't appear twice. A record is shown only if its `currency` matches one of the given
 * chains, because the card takes the coin's name, network and required confirmations from there.
 */
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { FractionBar } from '@/component/progress/FractionBar';
import { toNumberOrZero } from '@/network/answer/fields';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { useAllDWCoinsHistories } from '@/wallet/history/records';
import { getDWRecordStatusDesc } from '@/wallet/history/recordTexts';
import { stepCount, stepOf } from '@/wallet/history/stepOf';
import { isPending, type WalletTransaction } from '@/wallet/history/transaction';

/** Text and progress of a deposit, with the same steps as in the history. Failed deposits have no progress. */
const useProgressOf = () => {
  // The hook is called once per render, and the function it returns may then be used
  // conditionally, as it calls no hooks itself.
  const st = useStr();
  return (record: WalletTransaction, chain: ChainCoin): [text: string, share?: number] => {
    const { status, confirmations } = record;
    const step = stepOf(record);
    // Steps count from 0, and the current one counts as done. With 4 steps, step 1 gives (1 + 1) /
    // 4 = 0.5.
    const share = step === undefined ? undefined : (step + 1) / stepCount;
    if (status === 'complete') return [st('deposit_arrived'), share];
    if (status === 'reviewing') return [st('deposit_checked'), share];
    // A "confirmed" deposit still waits for further confirmations by the network.
    if (step === undefined || status !== 'confirmed')
      return [getDWRecordStatusDesc(record, chain, st), share];
    const requiredConfirmations = chain.tradeConfirmation;
    // Capped, as the network goes on confirming after the required number: 7 confirmations of 4
    // show as 4 of 4.
    const count = Math.min(toNumberOrZero(confirmations), requiredConfirmations);
    // Confirmations advance the progress within this step.
    const confirmedShare = requiredConfirmations ? count / requiredConfirmations : 0;
    // Starts from `step`, not `step + 1`, so the bar fills up to the usual share as confirmations
    // arrive. With 4 steps, step 1 and 2 of 4 confirmations, it is (1 + 0.5) / 4 = 0.375, and with
    // all 4 it reaches 0.5. If none are required, the check above avoids 0 / 0.
    return [
      st('deposit_confirmations', { count, needed: requiredConfirmations }),
      (step + confirmedShare) / stepCount,
    ];
  };
};

interface CardProps {
  record: WalletTransaction;
  chain: ChainCoin;
}

/**
 * A press opens the list of all deposits, not this one. An undefined share hides the bar, whereas
 * a share of 0 still draws an empty one.
 */
const DepositCard = ({ record, chain }: CardProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const theme = useTheme();
  const [text, share] = useProgressOf()(record, chain);
  const color = record.status === 'complete' ? theme.green : theme.accent;
  return (
    <TouchableOpacity onPress={() => navigate('dwHistory', { type: 'deposit' })} style={style.card}>
      <View style={style.line}>
        <Text style={style.amount}>{num(record.amount, { coin: chain.display_name, sign: 'always' })}</Text>
        <ForwardArrow size={16} color={theme.secondarySub} />
      </View>
      {share !== undefined && <FractionBar share={share} color={color} />}
      <View style={style.line}>
        <Text role="status" style={style.text}>
          {text}
        </Text>
        <Text style={style.text}>
          {record.internal
            ? st('dw_record_internal')
            : st('deposit_on_network', { network: chain.protocolDisplay })}
        </Text>
      </View>
    </TouchableOpacity>
  );
};

/** Pending deposits of a coin, except the one with `excludedId`, which the page shows elsewhere. */
export const PendingDeposits = ({ chains, excludedId }: { chains: ChainCoin[]; excludedId?: string }) => {
  // Until the records are loaded, the list is empty and nothing is rendered, so this part has no
  // loading state of its own.
  const { records = [] } = useAllDWCoinsHistories('deposit');
  return records.map((record) => {
    // `currency` names a coin on a chain, so this also drops the deposits of other coins.
    const chain = chains.find(({ currency }) => currency === record.currency);
    if (!chain || !isPending(record) || record.id === excludedId) return null;
    return <DepositCard key={record.id} record={record} chain={chain} />;
  });
};

/**
 * Latest deposit from the stream, below the page, so that it doesn't move the content. It can be in any coin, so `rows` has the
 * chains of all coins.
 */
export const LatestDeposit = ({ rows, latest }: { rows: ChainCoin[]; latest?: WalletTransaction }) => {
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  const chain = rows.find(({ currency }) => currency === latest?.currency);
  // Unlike the list above, this doesn't check `isPending`: a deposit that has just been completed
  // stays visible and turns green.
  if (!latest || !chain) return null;
  return (
    <View style={[style.dock, { paddingBottom: bottom + 12 }]}>
      <DepositCard record={latest} chain={chain} />
    </View>
  );
};

/**
 * `tabular-nums` gives digits the same width, so the text doesn't shift as confirmations count up.
 */
const styles = createStyles((t) => ({
  dock: { paddingHorizontal: 16, borderTopWidth: 1, borderColor: t.divider, backgroundColor: t.bg },
  card: { marginTop: 12, padding: 16, gap: 8, borderRadius: corner.card, backgroundColor: t.bgInfo },
  line: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 12,
  },
  amount: {
    ...font.large,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  text: { ...font.label, fontVariant: ['tabular-nums'], color: t.secondary },
}));
