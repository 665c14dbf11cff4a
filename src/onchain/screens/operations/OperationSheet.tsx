/*
 * Asks the user to confirm an operation, with its amounts, fee, warnings and whole addresses in
 * view. `operationSheetContents` turns the choice into texts and amounts for its kind, and the
 * component lays them out in one common way. The countdown, dangerous warnings and unknown amounts
 * together decide whether the user can confirm. The operation isn't started here: the decision
 * goes to the caller through the callbacks.
 */
import ArrowDown from 'lucide-react-native/icons/arrow-down';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButtonType } from '@/component/button/VButton';
import { LinkButton } from '@/component/form/LinkButton';
import { useInterval } from '@/component/hooks/timing';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ErrorText } from '@/component/text/ErrorText';
import { now } from '@/network/clock/now';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';
import type { OperationChoices, OperationKind, OperationWarning } from '@/onchain/operations/choices';
import { shortFee } from '@/onchain/operations/chosenFees';
import { useWalletAccountInfo } from '@/onchain/ownWallet';
import { GAS_COIN } from '@/onchain/records/operations';
import { WalletAccountService } from '@/onchain/requests';
import { CopyButton } from '@/onchain/screens/trader/CopyButton';
import { FullAddress } from '@/onchain/views/FullAddress';
import { WarningHintView } from '@/onchain/views/WarningHintView';
import { checksumAddress } from '@/wallet/address/ethereum';
import { areAllAmountsKnown, operationSheetContents } from './operationSheetContents';
import { SingleTokenAmount, SwapSideAmount } from './tokenAmounts';

/**
 * `Kind` ties the choice to the kind, so that a transfer can't be shown with the data of a swap.
 */
interface Props<Kind extends OperationKind> {
  kind: Kind;
  choice: OperationChoices[Kind];
  /**
   * Each message is also the React key of its hint, so messages must differ from one another. A
   * single dangerous warning is enough to block confirmation.
   */
  warnings: readonly OperationWarning[];
  onConfirm: () => void;
  /**
   * Called by the cancel button and also when the frame is closed in another way.
   */
  onCancel: () => void;
  /** Closes the sheet, and opens a new one with a new quote. Offered once the quote has expired. */
  onRenew?: () => void;
  /** Closes the sheet, and opens the settings of the operation. */
  onAdjust?: () => void;
}

/** Countdown in seconds that starts when the sheet is opened; infinite without a limit. */
const useSecondsLeft = (seconds = Infinity): number => {
  // `now` is passed as a function, so React calls it for the first render only. The start then
  // stays fixed, which is why a new quote needs a newly opened sheet.
  const [startTime] = useState(now);
  const [time, setTime] = useState(startTime);
  // Calculated from the clock instead of counting ticks, so late or skipped ticks don't prolong
  // the quote. With a limit of 30 and 12.3 seconds gone, 17.7 are left, and 18 are shown.
  const secondsLeft = Math.max(0, seconds - (time - startTime) / 1000);
  // Ticking four times a second keeps the display close to the real time. Without a limit, or once
  // the time is over, there is nothing left to update and no interval is given.
  useInterval(() => setTime(now()), secondsLeft > 0 && secondsLeft < Infinity ? 250 : undefined);
  // Rounded up, so that 0 means the time is really over. With 0.2 seconds left, the result is 1
  // and the user can still confirm; rounding down would end the quote up to a second early.
  return Math.ceil(secondsLeft);
};

/** Confirmation of an operation with the user's on-chain wallet, such as a swap or a transfer, before it is signed. */
export default function OperationSheet<Kind extends OperationKind>(props: Props<Kind>) {
  const { kind, choice, warnings, onConfirm, onCancel, onRenew, onAdjust } = props;
  const st = useStr();
  const style = useStyle(styles);
  const { secondary, error } = useTheme();
  const format = useWalletFormatters();
  // Undefined until the price has loaded. The sheet doesn't wait for it, as only the fee's value
  // in money depends on it.
  const ethPrice = useQuery(WalletAccountService.getGasPrice()).data?.eth_usd_price;
  const owner = useWalletAccountInfo().data?.address;
  // An unknown fee becomes dashes instead of a number. A fee of 0.002 at a price of 3000 is shown
  // with a value of 6.
  const feeText = (fee: string) => {
    if (!isKnownNumber(fee)) return '--';
    // Uses the exact fee, not the shortened one that is displayed. Without a price, the product is
    // no number, and the part in brackets is left out.
    const value = new SafeDecimal(fee).times(ethPrice ?? 'NaN');
    return `${format.amount(shortFee(fee))} ${GAS_COIN}${isKnownNumber(value) ? ` (${format.money(value)})` : ''}`;
  };
  // Runs again on each tick of the countdown and when the price or the owner's address arrives, so
  // the texts follow the latest data.
  const sheetContent = operationSheetContents[kind](choice, { st, format, feeText, owner });
  const {
    title,
    paidAmount,
    receivedAmount,
    addresses = [],
    details,
    note,
    confirmText,
    cancelText = st('button_cancel'),
    validSeconds,
  } = sheetContent;
  // Comes after the contents because they supply the limit. Without `validSeconds`, the result is
  // Infinity, and the expiry never blocks the button.
  const secondsLeft = useSecondsLeft(validSeconds);
  // Each of these reasons is enough by itself. A quote with 20 seconds left still can't be
  // confirmed if the fee is unknown.
  const isDisabled =
    secondsLeft === 0 ||
    warnings.some(({ isDangerous }) => isDangerous) ||
    !areAllAmountsKnown(sheetContent, choice.fees.fee);
  // Quotes are valid for some seconds. The countdown is only shown while the user can confirm the operation. Once the quote has
  // expired, a note always says so.
  const isValidityShown = validSeconds !== undefined && (!secondsLeft || !isDisabled);
  // After expiry, the renewal takes the place of the confirm button, and warnings don't disable
  // it, as it just leads to a new quote. If `onRenew` is missing, the confirm button stays but is
  // disabled. The layout with two sides needs both amounts; a paid amount alone is shown by
  // itself.
  return (
    <SheetFrame
      title={title}
      onClose={onCancel}
      actions={[
        { text: cancelText, type: VButtonType.default, onPress: onCancel },
        secondsLeft === 0 && onRenew
          ? { text: st('onchain_price_renew'), onPress: onRenew }
          : { text: confirmText, onPress: onConfirm, disabled: isDisabled },
      ]}
    >
      <View style={style.content}>
        {paidAmount && receivedAmount ? (
          <View style={style.sides}>
            <SwapSideAmount tokenAmount={paidAmount} />
            <View style={style.between}>
              <View style={style.line} />
              <View style={style.arrow}>
                <ArrowDown size={16} color={secondary} />
              </View>
            </View>
            <SwapSideAmount tokenAmount={receivedAmount} />
          </View>
        ) : (
          paidAmount && <SingleTokenAmount tokenAmount={paidAmount} />
        )}
        {isValidityShown && (
          <ErrorText isError={!secondsLeft} style={[style.note, !secondsLeft && { color: error }]}>
            {secondsLeft ? st('onchain_quote_holds', { seconds: secondsLeft }) : st('onchain_price_over')}
          </ErrorText>
        )}
        {warnings.map(({ message, isDangerous }) => (
          <WarningHintView key={message} message={message} isRedHighlight={isDangerous} />
        ))}
        {addresses.map((entry) => (
          <View key={entry.title} style={style.end}>
            <View style={style.words}>
              <Text style={style.label}>{entry.title}</Text>
              <FullAddress address={checksumAddress(entry.address)} />
            </View>
            <CopyButton address={entry.address} label={st('onchain_copy', { name: entry.title })} />
          </View>
        ))}
        <ParamsList data={details} />
        {onAdjust && <LinkButton text={st('onchain_operation_adjust')} onPress={onAdjust} />}
        {note !== undefined && <Text style={style.note}>{note}</Text>}
      </View>
    </SheetFrame>
  );
}

/**
 * `between` is only 1 high, so the arrow of 28 extends 13.5 into either side, and `zIndex` keeps
 * it above the side that is drawn after it. Digits of equal width in `note` keep the text from
 * shifting during the countdown.
 */
const styles = createStyles((t) => ({
  content: { gap: 16 },
  sides: { borderWidth: 1, borderRadius: corner.card, borderColor: t.divider },
  between: { height: 1, alignItems: 'center', justifyContent: 'center', zIndex: 1 },
  line: { position: 'absolute', start: 12, end: 12, height: 1, backgroundColor: t.divider },
  arrow: {
    width: 28,
    height: 28,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  end: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderRadius: corner.card,
    backgroundColor: t.fill,
  },
  words: { flex: 1, gap: 4 },
  label: { ...font.label, color: t.secondary },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
