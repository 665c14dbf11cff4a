/** A colour (#RRGGBB) moved towards white: 0 leaves it, 1 makes it white. */
export const lightenHexColor = (color: string, factor: number): string =>
  color.replaceAll(/[\da-f]{2}/gi, (part) => {
    const value = Number.parseInt(part, 16);
    return Math.round(value + (255 - value) * factor)
      .toString(16)
      .padStart(2, '0');
  });
