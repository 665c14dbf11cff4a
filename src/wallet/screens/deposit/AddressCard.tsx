/*
 * Shows where to deposit a coin on one chain, as a QR picture and as text to copy. `AddressCard`
 * first checks whether the chain accepts deposits, and only then renders `Address`, which requests
 * the address. `Address` goes through loading, a frozen account and a missing address or memo in
 * this order, so the address appears only when all that a deposit needs is known.
 */
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { QrPicture } from '@/component/drawing/QrPicture';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { copyText } from '@/component/toast/copyText';
import { queries } from '@/network/query/queries';
import { isRecord } from '@/network/values';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { chainCoins } from '@/wallet/coins/chainCoins';
import { useGetCoinAddress } from '@/wallet/coins/useGetCoinAddress';
import { DwCoinAlertView } from '@/wallet/views/DwCoinAlertView';
import { DWFreezeReasonView } from '@/wallet/views/DWFreezeReasonView';

/**
 * Used once for the address and, if there is a memo, a second time for it. In that case `address`
 * holds the memo.
 */
interface RowProps {
  title: string;
  address: string;
  buttonTitle: string;
  /**
   * Receives the same string that the row displays, so the copied text can't differ from the
   * visible one.
   */
  clipboardCallback: (address: string) => void;
  /** Highlights the button. */
  isMain?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Address or memo, with a button to copy it. */
const DepositAddressRow = ({ title, address, buttonTitle, clipboardCallback, isMain, style }: RowProps) => {
  // Named differently from the `style` prop, which comes later in the array below and so overrides
  // the row's own style.
  const ownStyle = useStyle(styles);
  return (
    <View style={[ownStyle.row, style]}>
      <Text style={ownStyle.label}>{title}</Text>
      <Text selectable style={ownStyle.address}>
        {address}
      </Text>
      <VButton
        type={isMain ? VButtonType.primary : VButtonType.default}
        text={buttonTitle}
        onPress={() => clipboardCallback(address)}
        style={[ownStyle.button, !isMain && ownStyle.secondaryButton]}
      />
    </View>
  );
};

/** Skeleton of the address. */
const AddressSkeleton = () => {
  // The grey shapes contain no text, so the label tells screen readers that the address is
  // loading. The card has the same style as the loaded one, which keeps its margin and padding
  // unchanged.
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View role="status" aria-label={st('common_loading')} style={style.card}>
      <View style={style.qrCodeSkeleton} />
      <View style={[style.line, { width: '30%' }]} />
      <View style={[style.line, { width: '90%' }]} />
      <View style={style.buttonSkeleton} />
    </View>
  );
};

/** Names the coin and network that the address accepts. */
const DepositTipViewContent = ({ currentCoin }: { currentCoin: ChainCoin }) => {
  // Both names go into one translated sentence, so each language can place them where its grammar
  // needs them.
  const st = useStr();
  const { display_name: coin, protocolDisplay: network } = currentCoin;
  return <Text style={useStyle(styles).tip}>{st('deposit_tip', { coin, network })}</Text>;
};

/** Warns that the deposit address of a coin has changed. */
const WalletSwitchTip = () => <DwCoinAlertView type="error" tipText={useStr()('wallet_switch_tip_text')} />;

/** Error code for users whose account is frozen. */
const frozenAccountCode = 4031400;

/**
 * Expects a chain that accepts deposits; `AddressCard` checks this before it renders the
 * component.
 */
const Address = ({ coin }: { coin: ChainCoin }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Requested by `currency`, so another chain of the same coin has a request of its own.
  const { address: depositAddress, isLoading, error, refetch } = useGetCoinAddress(coin.currency);
  if (isLoading) return <AddressSkeleton />;
  // `tag` is the memo.
  const { address, tag } = depositAddress ?? {};
  // Must come before the check for a missing address. Otherwise a frozen account without an
  // address would get a retry button instead of the reason. `isRecord` is needed because the error
  // can have any shape, and the comparison matches a numeric code, not the same digits as text.
  if (isRecord(error) && error.code === frozenAccountCode)
    return (
      <View style={style.frozen}>
        <DWFreezeReasonView type="deposit" />
      </View>
    );
  // A deposit to a shared address without its memo can't be assigned to the user. `withdraw_memo` applies to deposits, too.
  if (!address || (coin.withdraw_memo && !tag))
    return (
      <View style={style.card}>
        <InlineRetry
          text={st('deposit_address_failed')}
          error={error}
          imageScale={0.5}
          onRetry={() => {
            // The chain may have closed since.
            void queries.refresh(chainCoins.key);
            // Runs alongside the refresh above, without waiting for it. If the new chain list
            // reaches `coin` with deposits closed, `AddressCard` replaces this card with its
            // notice.
            void refetch();
          }}
        />
      </View>
    );
  // Shared by both rows. A memo is shown whenever the server sends one, even if `withdraw_memo`
  // isn't set; if it is set and the memo is missing, the code has already returned above.
  const copy = (text: string) => copyText(text, st('copy_Tips'));
  return (
    <View style={style.card}>
      {depositAddress?.isNew && (
        <View style={style.warning}>
          <WalletSwitchTip />
        </View>
      )}
      {tag && (
        <View style={style.warning}>
          <DwCoinAlertView type="error" tipText={st('deposit_memo_needed')} />
        </View>
      )}
      <QrPicture text={address} name={st('deposit_address_picture')} />
      <DepositAddressRow
        title={st('deposit_address')}
        address={address}
        buttonTitle={st('deposit_address_copy')}
        clipboardCallback={copy}
        isMain
      />
      {tag && (
        <DepositAddressRow
          title={st('withdraw_memo')}
          address={tag}
          buttonTitle={st('deposit_memo_copy')}
          clipboardCallback={copy}
        />
      )}
      <DepositTipViewContent currentCoin={coin} />
    </View>
  );
};

/** Deposit address on the selected chain, or a notice if the chain accepts no deposits. */
export const AddressCard = ({ coin }: { coin: ChainCoin }) => {
  const st = useStr();
  // As the key of `Address`, `currency` remounts it when the user selects another chain, so no
  // state of the previous chain's address is carried over.
  const { display_name, protocolDisplay, currency } = coin;
  if (coin.deposit_enabled) return <Address key={currency} coin={coin} />;
  return (
    <DwCoinAlertView
      type="error"
      tipText={st('deposit_chain_closed', { coin: display_name, network: protocolDisplay })}
    />
  );
};

/**
 * An address has no spaces at which a line could end, so `break-all` allows a break after any
 * character and keeps it inside the card. The lines of the skeleton, 30% and 90% wide, stand for
 * the short title and the long address.
 */
const styles = createStyles((t) => ({
  card: { marginTop: 12, padding: 16, borderRadius: corner.card, backgroundColor: t.bgInfo },
  row: { marginTop: 16, gap: 4 },
  label: { ...font.label, color: t.secondary },
  address: { ...font.body, fontWeight: '600', color: t.accent, wordBreak: 'break-all' },
  button: { marginTop: 8 },
  // Removes the alert's own margin at the top.
  warning: { marginTop: -12, marginBottom: 16 },
  frozen: { marginTop: 12 },
  tip: { marginTop: 16, ...font.label, color: t.secondary },
  secondaryButton: { backgroundColor: t.raised },
  qrCodeSkeleton: {
    width: 192,
    height: 192,
    alignSelf: 'center',
    borderRadius: corner.card,
    backgroundColor: t.fill,
  },
  line: { height: 16, marginTop: 16, borderRadius: corner.tag, backgroundColor: t.fill },
  buttonSkeleton: { height: 48, marginTop: 16, borderRadius: corner.control, backgroundColor: t.fill },
}));
