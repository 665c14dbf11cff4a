import { FMArbitrageCoinList } from './FMArbitrageCoinList';
import { UserList } from './UserList';

/** The savings page of the earn tab. Guests see a sign-in button. Despite the name, arbitrage products have another page. */
export const FMArbitragePage = () => (
  <UserList>
    <FMArbitrageCoinList />
  </UserList>
);
