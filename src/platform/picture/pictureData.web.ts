/** A drawn picture in Base64. */
export const pictureData = async (address: string): Promise<string> =>
  address.slice(address.indexOf(',') + 1);
