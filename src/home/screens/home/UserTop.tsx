import { use } from 'react';
import { BotsLine } from '@/bot/views/BotsLine';
import { HomeShortcuts } from '@/home/screens/shortcuts/HomeShortcuts';
import { HomeBalance } from '@/wallet/views/HomeBalance';
import { FirstDepositContext } from './HomePageContext';

/** The top of the home page for who is signed in: what they have, and what they do most. */
export default function UserTop() {
  return (
    <HomeBalance onFirstDeposit={use(FirstDepositContext)}>
      <HomeShortcuts />
      <BotsLine />
    </HomeBalance>
  );
}
