/** In CSS pixels from the top left corner of the pad. */
export interface SignaturePoint {
  x: number;
  y: number;
  /** Milliseconds since 1970; 0 in stored signatures. */
  time: number;
}

export interface SignatureStroke {
  /** A CSS colour. */
  color: string;
  points: SignaturePoint[];
}
