/*
 * Draws the card with the wallet's total value, today's profit and address, and the buttons that
 * hide amounts, share the wallet and copy the address. The wallet record and the total come from
 * two separate hooks. While the record is missing, the share button is disabled, the profit is
 * passed on as unknown, and an empty pill stands in for the address. The total is formatted before
 * it is measured, because its font size depends on the number of characters that are displayed.
 */
import Copy from 'lucide-react-native/icons/copy';
import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import Share2 from 'lucide-react-native/icons/share-2';
import { Text, useWindowDimensions, View } from 'react-native';
import { toggleAmounts } from '@/base/currency/hiddenAmounts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { AnimatedNumberV2 } from '@/component/text/AnimatedNumberV2';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { copyText } from '@/component/toast/copyText';
import { AddressUtils } from '@/onchain/address';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';
import { useWalletAccountInfo, useWalletValue } from '@/onchain/ownWallet';
import { shareWallet, walletLink } from '@/onchain/share/shareWallet';
import { ColoredProfit } from '@/onchain/views/ColoredProfit';
import { checksumAddress } from '@/wallet/address/ethereum';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

/**
 * Reduces the font size of long or scaled texts, so that they stay on one line. Assumes that a character is at most two thirds as
 * wide as the font size.
 */
const sizeOf = (text: string, width: number) =>
  Math.min(32, Math.floor((width * 1.5) / Math.max(text.length, 1)));

/** Today's profit with an explanation. `profit` is in US dollars; a `percent` of "5" is 5%. */
export const WalletTodayProfit = ({ profit, percent }: { profit: string; percent: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  // The percentage is optional: if it isn't a known number, the brackets around it disappear too,
  // and the amount stands alone. The line has a fixed height, so the address below doesn't move.
  const format = useWalletFormatters();
  const { valueText } = useAmountFormatters();
  return (
    <View style={style.todayLine}>
      <ColoredProfit value={profit} style={style.today}>
        {valueText(profit, { sign: 'always' })}
        {isKnownNumber(percent) && ` (${format.percent(percent)})`}
      </ColoredProfit>
      <View>
        <DottedUnderlineText value={st('onchain_today')} tip={st('onchain_today_tip')} />
      </View>
    </View>
  );
};

/** Value and address of the user's wallet. */
export const WalletAccountAsset = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // This hook renders the card again when the window is resized or the system's text size changes,
  // so the font size of the total is recalculated.
  const { width, fontScale } = useWindowDimensions();
  const { valueText, isHidden } = useAmountFormatters();
  // Undefined until the wallet is loaded. The profit then falls back to 'NaN' instead of '0',
  // which would claim a day without profit or loss.
  const { data: wallet } = useWalletAccountInfo();
  // Example for `sizeOf` on a screen 390 wide, without text scaling: the card's padding leaves
  // 358, so the 9 characters of "$6,000.00" would allow 59 and are capped at 32, while 20
  // characters get 26. Dividing the width by `fontScale` makes up for the enlargement that the
  // system applies later.
  const total = valueText(useWalletValue());
  // The icon shows the current state, but the button's label names what a press will do.
  const EyeIcon = isHidden ? EyeOff : Eye;
  // The parameter's name becomes the name of the page parameter in the link through the shorthand
  // below, so renaming it would change the link.
  const share = (wallet_address: string) =>
    shareWallet({
      scene: 'my_wallet',
      title: st('onchain_share_title'),
      link: walletLink('WalletUserMainPage', { wallet_address }),
    });
  // Copies the whole address, although the card displays the result of `toDisplayString`. The
  // mixed case of a checksummed Ethereum address lets software detect typing errors.
  const copy = (address: string) => copyText(checksumAddress(address), st('onchain_address_copied'));
  return (
    <View style={style.card}>
      <View style={style.line}>
        <Text style={style.label}>{st('onchain_total')}</Text>
        <TouchableOpacity
          aria-label={st(isHidden ? 'onchain_show_amounts' : 'onchain_hide_amounts')}
          hitSlop={14}
          onPress={toggleAmounts}
        >
          <EyeIcon size={16} color={secondary} />
        </TouchableOpacity>
        <TouchableOpacity
          aria-label={st('onchain_share_wallet')}
          disabled={!wallet}
          onPress={() => wallet && share(wallet.address)}
          style={style.share}
        >
          <Share2 size={20} color={secondary} />
        </TouchableOpacity>
      </View>
      <AnimatedNumberV2
        text={total}
        textStyle={[style.total, { fontSize: sizeOf(total, (width - 32) / fontScale) }]}
      />
      <WalletTodayProfit
        profit={wallet?.today_pnl_usd ?? 'NaN'}
        percent={wallet?.today_pnl_percent ?? 'NaN'}
      />
      {wallet?.address ? (
        <TouchableOpacity
          aria-label={st('onchain_copy_address')}
          hitSlop={8}
          onPress={() => copy(wallet.address)}
          style={style.address}
        >
          <Text style={style.addressText}>{AddressUtils.toDisplayString(wallet.address)}</Text>
          <Copy size={14} color={secondary} />
        </TouchableOpacity>
      ) : (
        <View style={[style.address, style.skeleton]} />
      )}
    </View>
  );
};

/**
 * The share icon is 20 wide in a button of 44, which leaves 12 on both sides; `marginEnd` takes
 * back those 12, so that the icon lines up with the card's padding. The vertical margins reduce
 * the height that the button adds to its line from 44 to 28. `total` has a fixed line height, so a
 * smaller font doesn't shift the lines below.
 */
const styles = createStyles((t) => ({
  card: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 20 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  label: { ...font.label, color: t.secondary },
  share: {
    width: 44,
    height: 44,
    marginStart: 'auto',
    marginEnd: -12,
    marginVertical: -8,
    alignItems: 'center',
    justifyContent: 'center',
  },
  total: { lineHeight: 40, fontWeight: '700', color: t.accent },
  todayLine: { height: 24, flexDirection: 'row', alignItems: 'center', gap: 4 },
  today: { ...font.label, fontWeight: '600', fontVariant: ['tabular-nums'] },
  address: {
    alignSelf: 'flex-start',
    height: 28,
    minWidth: 112,
    marginTop: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 10,
    borderRadius: 14,
    backgroundColor: t.fill,
  },
  skeleton: { opacity: 0.6 },
  addressText: { ...font.label, color: t.accentSub, fontVariant: ['tabular-nums'] },
}));
