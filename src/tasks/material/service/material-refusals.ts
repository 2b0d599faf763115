/** The texts for the server's refusals, by their codes. A code without a text of its own gets the last one. */
export interface Refusals {
  readonly message: string;
  readonly reasons: Readonly<Record<number, string>>;
  readonly otherwise: string;
}

const reasonsOfBoth = (prefix: string): Readonly<Record<number, string>> => ({
  1: `${prefix}_material_notfound`,
  2: `${prefix}_stocktype_notfound`,
  3: `${prefix}_stock_notfound`,
  9: `${prefix}_call_notfound`,
  10: `${prefix}_order_notfound`,
  11: `${prefix}_user_notfound`,
  14: `${prefix}_amount_invalid`,
  15: `${prefix}_order_already_completed`,
});

export const orderRefusals: Refusals = {
  message: 'material_order_error_listitem',
  reasons: reasonsOfBoth('material_order_failure'),
  otherwise: 'material_order_failure_create_order_failed',
};

export const bookingRefusals: Refusals = {
  message: 'material_booking_error_listitem',
  reasons: {
    ...reasonsOfBoth('material_booking_failure'),
    12: 'material_booking_failure_serialized_material_notfound',
    16: 'material_booking_failure_quantity_exceeds_remaining',
    17: 'material_booking_failure_create_order_failed',
    18: 'material_booking_failure_not_in_order',
    19: 'material_booking_failure_requires_serial',
    20: 'material_booking_failure_serial_not_allowed',
    21: 'material_booking_failure_serialized_material_not_found_at_stock',
    22: 'material_booking_failure_quantity_exceeds_stock_quantity',
    31: 'material_booking_failure_already_exists_with_different_data',
  },
  otherwise: 'material_booking_failure_create_booking_failed',
};

export function reasonFor({ reasons, otherwise }: Refusals, result: number): string {
  return reasons[result] ?? otherwise;
}
