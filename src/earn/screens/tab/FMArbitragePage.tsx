import { FMArbitrageCoinList } from './FMArbitrageCoinList';
import { UserList } from './UserList';

/** The savings page of the earn tab. Despite the name, arbitrage products have another page. */
export const FMArbitragePage = () => (
  <UserList>
    <FMArbitrageCoinList />
  </UserList>
);
