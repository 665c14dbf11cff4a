import CandlestickChart from 'lucide-react-native/icons/chart-candlestick';
import ChartNoAxesCombined from 'lucide-react-native/icons/chart-no-axes-combined';
import PiggyBank from 'lucide-react-native/icons/piggy-bank';
import { MainTabRouterName } from '@/base/route/names';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { PictureRow } from '@/component/row/PictureRow';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { isDollar } from '@/network/edition/dollarCoins';
import { changeSpotPageSymbol, goToFuturesPage } from '@/order/tradePage';
import { TransferAccountType } from '@/wallet/transfer/transfer';
import { showTransferSheet } from '@/wallet/views/walletSheets';

interface Received {
  coin: string;
  amount?: string;
}

/** A dollar buys the coin that most begin with; any other coin is traded for dollars. */
const tradeSpot = ({ coin }: Received) =>
  changeSpotPageSymbol(isDollar(coin) ? { base: 'BTC', quote: coin } : { base: coin, quote: 'USDT' });

/** Futures are paid from an account of their own: the sheet moves the coins there, if the user says so. */
const tradeFutures = ({ coin, amount }: Received) =>
  showTransferSheet({
    coin,
    amount,
    from: TransferAccountType.BOT_ACCOUNT,
    isFixed: true,
    onMoved: () => goToFuturesPage('BTC.PERP/USDT'),
  });

const products = [
  {
    title: 'red_packet_use_spot',
    text: 'red_packet_use_spot_note',
    Icon: CandlestickChart,
    open: tradeSpot,
    takes: () => true,
  },
  {
    title: 'red_packet_use_futures',
    text: 'red_packet_use_futures_note',
    Icon: ChartNoAxesCombined,
    open: tradeFutures,
    takes: (coin: string) => coin === 'USDT',
  },
  {
    title: 'red_packet_use_earn',
    text: 'red_packet_use_earn_note',
    Icon: PiggyBank,
    open: () => navigateTo(MainTabRouterName.ARBITRAGE),
    takes: () => true,
  },
] as const;

/** What can be done with received coins. */
export default function RedPacketSelectProduct({ onDone, ...received }: Received & { onDone: () => void }) {
  const st = useStr();
  return (
    <SheetFrame title={st('red_packet_use_title', { coin: received.coin })} onClose={onDone}>
      {products
        .filter(({ takes }) => takes(received.coin))
        .map(({ title, text, Icon, open }) => (
          <PictureRow
            key={title}
            icon={Icon}
            title={st(title)}
            text={st(text)}
            onPress={() => {
              onDone();
              open(received);
            }}
          />
        ))}
    </SheetFrame>
  );
}
