import CandlestickChart from 'lucide-react-native/icons/chart-candlestick';
import ChartNoAxesCombined from 'lucide-react-native/icons/chart-no-axes-combined';
import PiggyBank from 'lucide-react-native/icons/piggy-bank';
import { MainTabRouterName } from '@/base/route/names';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { IconRow } from '@/component/row/IconRow';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { getSymbolMode } from '@/futures/account/symbolModes';
import { isDollar } from '@/network/edition/dollarCoins';
import { changeFuturesPageSymbol, changeSpotPageSymbol } from '@/order/tradePage';
import { TransferAccountType } from '@/wallet/transfer/transfer';
import { showTransferSheet } from '@/wallet/views/walletSheets';

interface ReceivedAmount {
  coin: string;
  amount?: string;
}

/** Opens BTC for a USD coin, and the coin's own market for all others. */
const tradeSpot = ({ coin }: ReceivedAmount) =>
  changeSpotPageSymbol(isDollar(coin) ? { base: 'BTC', quote: coin } : { base: coin, quote: 'USDT' });

const futuresPair = 'BTC.PERP/USDT';
const openFutures = () => changeFuturesPageSymbol(futuresPair);

/** Offers a transfer to the futures account first, as manual positions are paid from there. */
const moveToFutures = ({ coin, amount }: ReceivedAmount) =>
  showTransferSheet({
    coin,
    amount,
    // The spot account, despite the name.
    from: TransferAccountType.BOT_ACCOUNT,
    // The form only lets the user change the amount.
    isFixed: true,
    onTransferred: openFutures,
  });

const productsFor = (coin: string) => {
  // One-click positions are paid from the spot account, where the coins already are.
  const isOneClick = getSymbolMode(futuresPair) === 'COMPLETELY_ISOLATED';
  return [
    {
      title: 'red_packet_use_spot',
      Icon: CandlestickChart,
      open: tradeSpot,
    },
    coin === 'USDT' &&
      ({
        title: 'red_packet_use_futures',
        Icon: ChartNoAxesCombined,
        open: isOneClick ? openFutures : moveToFutures,
      } as const),
    {
      title: 'red_packet_use_earn',
      Icon: PiggyBank,
      // The earn tab.
      open: () => navigateTo(MainTabRouterName.ARBITRAGE),
    },
  ] as const;
};

/** Suggests how to use received coins. */
export default function RedPacketSelectProduct({
  onDone,
  ...received
}: ReceivedAmount & { onDone: () => void }) {
  const st = useStr();
  return (
    <SheetFrame title={st('red_packet_use_title', { coin: received.coin })} onClose={onDone}>
      {productsFor(received.coin)
        .filter((product) => product !== false)
        .map(({ title, Icon, open }) => (
          <IconRow
            key={title}
            icon={Icon}
            title={st(title)}
            onPress={() => {
              onDone();
              open(received);
            }}
          />
        ))}
    </SheetFrame>
  );
}
