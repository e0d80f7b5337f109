import type { Transaction } from '@/core/records/wallet';

export type StoredTransaction = Omit<Transaction, 'user' | 'receiver' | 'method' | 'pricing'> & {
  /** Whether a top-up has raised the balance. */
  credited: boolean;
};

export interface StoredGift {
  recom_id: number;
  recom_user: number;
  recom_receiver: number;
  /** Null when given to a person. */
  recom_sond_id: number | null;
  recom_type_id: number;
  /** What it cost. */
  recom_coins: number;
  recom_text: string;
  recom_date: string;
}

/** A payment at the payment service. */
export interface StoredPayment {
  payment_id: number;
  operator: string;
  /** Who pays; empty for a card. */
  number: string;
  key: string;
  /** Its state was asked for, and it was still waiting. */
  waited: boolean;
  paid: boolean;
}
