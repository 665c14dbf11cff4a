/*
 * Lists the conditions of depositing a coin on one chain as rows of label and value. The facts
 * come from a single `ChainCoin`, and each row falls back to "--" or is left out if its fact is
 * missing. Labels with an explanation can be pressed, which opens a sheet or an alert above the
 * page. Nothing is fetched or kept in state here, so the rows change only with the coin that is
 * passed in.
 */
import Copy from 'lucide-react-native/icons/copy';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { copyText } from '@/component/toast/copyText';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { DwCoinAlertView } from '@/wallet/views/DwCoinAlertView';

interface RowProps {
  label: string;
  /**
   * Cut in the middle if it doesn't fit on one line, so its start and end stay readable.
   */
  value: string;
  /** Opens an explanation of the label, or the full value. */
  onExplain?: () => void;
}

/**
 * Only a label with `onExplain` is underlined and can be pressed. Without it, the label is plain
 * text, so a row never invites a press that does nothing.
 */
const InfoRow = ({ label, value, onExplain }: RowProps) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      {onExplain ? (
        <View>
          <DottedUnderlineText value={label} onPress={onExplain} textStyle={style.label} />
        </View>
      ) : (
        <Text style={style.label}>{label}</Text>
      )}
      <Text numberOfLines={1} ellipsizeMode="middle" style={style.value}>
        {value}
      </Text>
    </View>
  );
};

/** Contract of the coin, with a warning that it isn't the deposit address. */
const ContractAddress = ({ address }: { address: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // Copies the whole address, unlike the row that opened this sheet, which shows only its two
  // ends.
  const copy = () => copyText(address, st('copy_Tips'));
  return (
    <>
      <DwCoinAlertView type="error" tipText={st('deposit_future_address_tips')} />
      <View style={style.contract}>
        <Text selectable style={style.contractText}>
          {address}
        </Text>
        <TouchableOpacity aria-label={st('deposit_contract_copy')} onPress={copy} style={style.copy}>
          <Copy size={20} color={accent} />
        </TouchableOpacity>
      </View>
    </>
  );
};

/** Minimum deposit. An explanation says what happens to smaller ones. */
const MinDepositInfoView = ({ coin }: { coin: ChainCoin }) => {
  const st = useStr();
  const num = useNum();
  // Undefined if the coin has no limits. A minimum of 0 is treated the same below: the row shows
  // "--" and its label can't be pressed, as there is no amount to explain.
  const minDeposit = coin.limits?.deposit?.min;
  const explain = () =>
    appSheet.push({
      content: (
        <SheetContentWrap
          title={st('deposit_limit_min_amount')}
          content={st('deposit_limit_min_amount_desc')}
          confirmButton={st('button_confirm')}
          onConfirm={appSheet.dismissAll}
        />
      ),
    });
  return (
    <InfoRow
      label={st('deposit_limit_min_amount')}
      value={minDeposit ? num(minDeposit, { coin: coin.display_name }) : '--'}
      onExplain={minDeposit ? explain : undefined}
    />
  );
};

/** Days after which a deposit can be withdrawn. An explanation says that it can be traded before. */
const TPlusNRow = ({ days }: { days: number }) => {
  const st = useStr();
  // Used for the row and as the heading of its explanation, so both read the same.
  const title = st('deposit_withdrawable_after');
  return (
    <InfoRow
      label={title}
      value={st('deposit_held_days', { days })}
      onExplain={() => showExplanation({ title, content: st('tplusn_limit_amount_tips', { days }) })}
    />
  );
};

/** Minimum, confirmations and contract address of a coin on its chain. */
export const DepositInfoRows = ({ coin }: { coin: ChainCoin }) => {
  const st = useStr();
  const { tradeConfirmation, contract_address, tPlusNDays } = coin;
  // Takes the address as an argument because the caller has already checked that it exists, while
  // `contract_address` itself may be missing.
  const showContract = (address: string) =>
    appSheet.push({
      content: (
        <SheetContentWrap
          title={st('trade_wallet_coin_contract_address')}
          content={<ContractAddress address={address} />}
          confirmButton={st('button_confirm')}
          onConfirm={appSheet.dismissAll}
        />
      ),
    });
  // `Boolean` matters for 0 days: a bare `0 &&` would leave the number 0 as a child of `View`, and
  // React Native allows text only inside `Text`. The `?? 0` merely satisfies the type. The
  // contract row keeps six characters from each end, so "abcdefghijklmnop" becomes
  // "abcdef…klmnop".
  return (
    <View style={{ marginTop: 8 }}>
      <MinDepositInfoView coin={coin} />
      <InfoRow
        label={st('deposit_arrives_after')}
        value={tradeConfirmation ? st('deposit_blocks', { count: tradeConfirmation }) : '--'}
      />
      {Boolean(tPlusNDays) && <TPlusNRow days={tPlusNDays ?? 0} />}
      {contract_address && (
        <InfoRow
          label={st('trade_wallet_coin_contract_address')}
          value={`${contract_address.slice(0, 6)}…${contract_address.slice(-6)}`}
          onExplain={() => showContract(contract_address)}
        />
      )}
    </View>
  );
};

/**
 * A row wraps if label and value don't fit side by side. `marginStart: 'auto'` then still pushes
 * the value to the end of its own line.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 40,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 16,
  },
  label: { ...font.body, color: t.secondary },
  value: {
    marginStart: 'auto',
    ...font.body,
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  contract: {
    flexDirection: 'row',
    alignItems: 'center',
    marginTop: 12,
    paddingStart: 12,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  contractText: {
    flex: 1,
    paddingVertical: 12,
    ...font.body,
    color: t.accent,
    wordBreak: 'break-all',
  },
  copy: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
}));
