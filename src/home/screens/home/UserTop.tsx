import { use } from 'react';
import { BotsLine } from '@/bot/views/BotsLine';
import { HomeShortcuts } from '@/home/screens/shortcuts/HomeShortcuts';
import { HomeBalance } from '@/wallet/views/HomeBalance';
import { FirstDepositContext } from './HomePageContext';

/**
 * Top of the home page for signed-in users: balance, shortcuts and running bots. Without a balance so far, it suggests a first
 * deposit, and notifies the page, as its height differs then.
 */
export default function UserTop() {
  return (
    <HomeBalance onFirstDeposit={use(FirstDepositContext)}>
      <HomeShortcuts />
      <BotsLine />
    </HomeBalance>
  );
}
