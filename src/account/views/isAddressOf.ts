const placeOf = (address: string) => {
  try {
    const { origin, pathname } = new URL(address);
    return origin + pathname;
  } catch {
    return undefined;
  }
};

/** Whether an address is that of a page, whatever its query is. */
export const isAddressOf = (address: string, page: string): boolean => {
  const place = placeOf(address);
  return place !== undefined && place === placeOf(page);
};
